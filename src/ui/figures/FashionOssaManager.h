#pragma once
#include <map>

#include "app/core/Manager.h"
#include "engine/content/Template.h"
#include "ui/figures/OssaController.h"

// What the staff's outfits tell the rest of the game.
namespace FashionEventConst {
inline constexpr const char* Gain = "Fashion_Gain";      // outfit
inline constexpr const char* Lapse = "Fashion_Lapse";    // outfit, whose time is over
inline constexpr const char* TakeOn = "Fashion_TakeOn";  // kind of employee, outfit
inline constexpr const char* TryOn = "Fashion_TryOn";    // kind of employee, outfit
}  // namespace FashionEventConst

// Makes the figures that windows show, one a frame, in the order in which they were asked for.
class FashionOssaManager : public Manager<FashionOssaManager> {
public:
    static constexpr const char* TypeName = "FashionOssaManager";

    // By the name of the figure's template below "Character". The figure stands nowhere yet: the caller takes its
    // RootTransform into a window. None when there is no such figure. Answers the task's id.
    using CallBack = Delegate<void(Ref<OssaController>)>;
    int CreateTask(const std::string& ossaFile, CallBack callBack);
    void RemoveTask(int id);  // while it still waits
    void Release();

private:
    struct Task {
        int Id;
        std::string FileName;
        CallBack Call;
    };
    void OnFrame() override;
    Ref<OssaController> Create(const std::string& ossaFile);

    int _lastId = 0;
    std::vector<Task> _tasks;
    std::map<std::string, TemplatePtr> _ossaTemplets;
};
