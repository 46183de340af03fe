// The ways into the showroom.
#include "engine/content/Template.h"
#include "meta/home/HomeRows.h"
#include "meta/present/tips/TipBox.h"
#include "meta/showroom/Model.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace Exhibition {

// Answers RoomDownloadWindow from the showroom's model. It starts from NeedDownload, so if the
// files are complete by the first Tick, that already counts as a change and the showroom is
// entered.
class UIDownload : public RoomDownloadWindow {
public:
    UIDownload() : RoomDownloadWindow(State::NeedDownload) {}

private:
    State CurrentState() const override { return Model::Instance().MyDownloadState(); }
    float Progress() const override { return Model::Instance().DownloadProgress; }
    void TryDownload() override { Model::Instance().TryDownload(Model::Instance().RoomId); }
    void EnterRoom() override { Model::Instance().EnterExhibition(); }
};

static void OnClickHomeButton() {
    // The download window is opened only when something is missing.
    if (Model::Instance().IsResReady()) return Model::Instance().EnterExhibition();
    UIManager::Instance().OpenWindow<UIDownload>(UIDownload::Path, UIWindowType::PopupTip);
}

// IsUnlock is asked only when GetBase gives something, as && stops before it otherwise.
static const Registered<HomeButton> NAMELESS{
    {HomeSlot::Exhibition, [] { return Model::GetBase() && Model::IsUnlock(); }, &OnClickHomeButton}};

// A button that any window may carry: it shows the showroom's lock and download, and leads there.
class UIEntrance : public Component {
    using enum ExhibitionStatus;

    void OnCreate() override {
        _slider = Host().Get<Slider>("Unlock/Slider");
        // Stays off until OnFrame finds a status that calls for it; _status begins as None.
        _slider->Host().SetActive(false);
        CommonUtils::AddClickListener(Host().Get<Button>(), {this, &UIEntrance::OnClick});
        Model::Instance().StartRoutine(KeepShowing(*this));
    }

    // It runs on the model, since the button may be switched off.
    static Routine KeepShowing(Ref<UIEntrance> entrance) {
        // The loop ends at the first check after the entrance is gone. An entrance that is
        // switched off is still refreshed each second, and can thus come back when its status
        // changes.
        for (; entrance; co_await Seconds(1)) entrance->Show();
    }

    void Show() {
        // Kept for OnFrame, which therefore works with a status up to about a second old.
        _status = Model::Instance().GetSystemStatus();
        Host().Find("Unlock")->SetActive(_status != Locked);
        Host().Find("Lock")->SetActive(_status == Locked);
        // Relies on the order of ExhibitionStatus: Hide and what lies below it switch the button
        // off. The lock can be seen only because Locked lies above Hide.
        Host().SetActive(_status > Hide && ControlCenterModel::MainUIIsShow(ControlCenterMainUIType::Exhibition));
    }

    void OnFrame() override {
        Node& bar = _slider->Host();
        bar.SetActive(_status == NeedDownload || _status == Downloading);
        if (!bar.IsOn()) return;
        // Progress is read each frame, so the bar moves smoothly between two looks at the status.
        _slider->SetValue(Model::Instance().DownloadProgress);
        bar.Get<Label>("IntroduceText")->SetText(Model::Instance().DownloadProgressText());
    }

    void OnClick() {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        Model& model = Model::Instance();
        // Asked anew, since the status kept by Show may be out of date at the click.
        ExhibitionStatus status = model.GetSystemStatus();
        if (status <= Hide) return;
        // Active alone isn't enough to go in. If files are missing, the click falls through to the
        // tip, with the same text as for a status that is neither Locked nor Active.
        if (status == Active && model.IsResReady()) return model.EnterExhibition();
        std::string reason = status == Locked ? Model::GetTextLocked() : Localized("&key.UI_extreme_tips_6");
        TipBoxController::ShowTip(reason, Host());
    }

    Ref<Slider> _slider;
    ExhibitionStatus _status = None;
};

// Templates attach the component by the name "ExhibitionEntrance", which is how a window comes to
// carry the button.
static const bool NAMELESS = Template::AddComponent("ExhibitionEntrance", [](Node& node) { node.Add<UIEntrance>(); });

}  // namespace Exhibition
