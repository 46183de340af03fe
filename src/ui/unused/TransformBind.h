#pragma once
#include <functional>

#include "app/core/DebugUtil.h"
#include "ui/window/UIWindow.h"

// Fills a window's fields with the components at these paths; what is missing is an error that names it.
//   TransformBind::AutoBind(*this, {{"Root/Title", &ShopController::_title}, {"Root/Icon", &ShopController::_icon}});
template <class W>
struct TransformField {
    template <class T>
    TransformField(std::string path, Ref<T> W::* field)
        : Path(std::move(path)), Set([field](W& window, Node& node) { return bool(window.*field = node.Get<T>()); }) {}

    std::string Path;
    std::function<bool(W& window, Node& node)> Set;
};

namespace TransformBind {
template <class W>
void AutoBind(W& window, std::initializer_list<TransformField<std::type_identity_t<W>>> fields) {
    for (auto& field : fields) {
        auto node = window.FindObj(field.Path);
        if (node && !field.Set(window, *node)) {
            Ferrunkit::DebugUtil::LogError("{0} 无法在[{1}]找到组件", window.WindowName, field.Path);
        }
    }
}
}  // namespace TransformBind
