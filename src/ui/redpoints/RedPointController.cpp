#include "ui/redpoints/RedPointController.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo {

// redpoint="menu.mailbox": the badge of this key; its number goes into the child Text, if there is one.
static const bool NAMELESS = Template::AddAttribute("redpoint", [](Node& node, const std::string& key) {
    node.GetOrAdd<RedPointController>().SetData(key, node.Get<Label>("Text"));
});

bool RedPoint::Bind() {
    _node = RedPointCenter::Instance().FindKey(RedPointKey);
    if (!_node) DebugUtil::LogError("红点中心: 试图监听不存在红点Key: {0}", RedPointKey);
    return _node;
}

void RedPoint::Listen() {
    EventDispatcher::Instance().ListenOnce(EventEnum::REDPOINT, {this, &RedPoint::OnValueChange});
}

void RedPoint::CopyLook(const Component& original) {
    auto& badge = static_cast<const RedPoint&>(original);
    RedPointKey = badge.RedPointKey;
    NumText = Twin(badge.NumText);
}

void RedPoint::ShowValue() {
    if (Value() > 0 && NumText) NumText->SetText(std::to_string(Value()));
    Host().SetActive(Value() > 0);
}

void RedPoint::OnValueChange(const BaseEvent& event) {
    if (RedPointKey.empty() || !_node || event.Get<int>(0) != _node->Index) return;
    DebugUtil::Log("红点控制器: 收到请求修改红点值,红点Key: {0},值为: {1}", RedPointKey, Value());
    ShowValue();
}

void RedPointController::SetData(std::string redPointKey, Ref<Label> numText) {
    RedPointKey = std::move(redPointKey);
    NumText = numText;
    Host().SetActive(true);
}

void RedPointController::TellHome(bool lit) { CommonEvent::DispatchEvent(EventEnum::OnRedUpdate, RedPointKey, lit); }
void RedPointController::OnEnable() { TellHome(true); }
void RedPointController::OnDisable() { TellHome(false); }

void RedPointController::OnStart() {
    if (!Bind()) return;
    Listen();
    ShowValue();
    TellHome(Value() > 0);
}

void RedPointComponent::SetData(std::string redPointKey, Ref<Label> numText) {
    RedPointKey = std::move(redPointKey);
    NumText = numText;
    Bind();
    ShowValue();
    Listen();
}

}  // namespace Tamberlo
