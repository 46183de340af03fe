/*
 * Shows the day's login gift in a window that is registered as a task, with a due gift as its
 * condition. The gift is fetched once on opening and kept, and the same one is drawn, granted and
 * flown. After the opening animation a flag lets one tap through, which pays the gift, starts the
 * flights and closes the window when they are over.
 */
#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "events/recall/RecallModel.h"
#include "events/recall/RecallViews.h"
#include "meta/levelui/LevelDialog.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"

namespace {

// The gift of the day. It unwraps itself, and the tap that closes the window takes it.
class UIRecallLogin : public LevelDialog {
public:
    static constexpr const char* TaskName = "CheckRecallLogin";
    static void Open() {
        UIManager::Instance().OpenWindow<UIRecallLogin>("EventRecall/UIRecallLogin", UIWindowType::PopupTip);
    }

private:
    std::vector<std::string> TaskCheckNameList() const override { return {TaskName}; }

    void PrivateAwake() override {
        OnClick("Shade", {this, &UIRecallLogin::OnTap});
        auto& outfits = HotelFashionModel::Instance();
        outfits.CreateCurCharacter(EmployeeType::WAITER, FindObj("Root/Waiter"), "onehand");
        outfits.CreateCurCharacter(EmployeeType::RECEPTIONIST, FindObj("Root/Receptionist"), "onehand");
    }

    void OnOpenWindow(const Args&) override {
        _gift = RecallModel::Instance().DueLoginGift();
        // The task's condition was asked earlier, so the gift may be gone by now. Past this line
        // _gift is set, which ShowLadder, Take and Items rely on.
        if (!_gift) return DismissNow();
        Rewards::Show(*FindObj("Root/Items"), Items());
        ShowLadder(int(RecallModel::Instance().LoginConfigs().size()));
        Appear({this, [this] { StartRoutine(Unwrap()); }});
    }

    // The bar reaches to the last gift that has been taken.
    void ShowLadder(int gifts) {
        // The stops divide the bar into gifts - 1 parts. With 7 gifts and Index 3, the bar fills
        // to 2/6, and the stop of gift 3 sits at (3/6 - 0.5) * width, the middle. The two max
        // calls keep the first day at 0 and a single gift from dividing by zero.
        auto partOfBar = [gifts](int gift) { return float(std::max(gift, 0)) / float(std::max(gifts - 1, 1)); };
        Ref<Node> bar = FindObj("Root/ProgressGroup/Slider");
        bar->Get<Slider>()->SetValue(partOfBar(_gift->Index - 1));
        for (const Ref<Node>& stop : FindObj("Root/ProgressGroup/Stops")->Children()) {
            int gift = int(stop->Index());
            stop->SetActive(gift < gifts);
            stop->SetLocalPosition({(partOfBar(gift) - 0.5f) * bar->Size().X, 0, 0});
            stop->Get<Label>("Text")->SetText(std::to_string(gift + 1));
            stop->Find("Today")->SetActive(gift == _gift->Index);
            stop->Find("Taken")->SetActive(gift < _gift->Index);
        }
    }

    Routine Unwrap() {
        constexpr float unwrapSeconds = 2.37f;
        AudioManager::PlaySound("sfx_ui_Common_Open_Box");
        GetItem<Animator>("Root/Gift")->Play("open");
        co_await Seconds(unwrapSeconds);
        for (auto part : {"Root/Items", "Root/Tips"}) FindObj(part)->SetActive(true);
        _canTake = true;
    }

    void OnTap() {
        // Taps before the unwrapping ends do nothing, and the exchange keeps a second tap from
        // starting Take again.
        if (std::exchange(_canTake, false)) StartRoutine(Take());
    }

    Routine Take() {
        PlayCancelSound();
        RecallModel::Instance().LoginGetReward(*_gift);
        RecallViews::FlyItems(*FindObj("Root/Items"), Items());
        // After FlyItems, which reads the cells' positions. The window itself stays until the
        // flights are over.
        FindObj("Root")->SetActive(false);
        GetItem<Graphic>("Shade")->Tint.A = 0;
        co_await Seconds(RewardFlight().Seconds);
        DismissNow();
    }

    Rewards::Items Items() const { return Rewards::Of(_gift->Config->ItemId, _gift->Config->ItemCount); }

    std::optional<RecallModel::LoginGift> _gift;
    bool _canTake = false;
};

const Registered<TaskSystem::TaskEntity> NAMELESS{
    {UIRecallLogin::TaskName, [] { return RecallModel::Instance().LoginCanGetReward(); }, &UIRecallLogin::Open}};

}  // namespace
