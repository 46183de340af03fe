#pragma once
#include "events/common/views/EventWindow.h"
#include "events/egghunt/HuntTables.h"

struct NoticeUIData;

namespace Easter2022 {

class DialogBoxCtr;
class EggGroup;
class Model;
class ProgressTrack;
class RewardRow;

// The meadow of the hunt, over the whole screen. It takes the payments, and leads hare, eggs and track through a round.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventEaster2022/UIMain";
    static Ref<UIMain> Open();
    static void OpenBehindCover();
    static Ref<UIMain> Get();

    UIMain();
    using EventWindow::ComeBack;
    using EventWindow::StepAside;

    // What guides point at, and tickets fly to.
    Ref<Node> GuideEgg1() const;  // the egg that can be won
    Ref<Node> GuideEgg2() const;  // the empty one
    Ref<Node> GuideEgg3() const;  // the third from the left
    Ref<Node> TicketIcon() const;

    void OnGUide1Egg();  // a guided round, which costs nothing

private:
    void Bind() override;
    void AddEventListener() override;
    void Show(const Args& args) override;
    void OnClose() override;
    void OnEventEnd() override;
    void Tick(float seconds) override;

    void Refresh();  // counters and buttons
    void ShowCost(Node& button, TicketType type);

    void OnTicket1Start();
    void OnTicket2Start();
    void ReviveForDiamonds();
    void NoTicketsTip();
    void GoToLevel();
    void AskToGiveUp();
    void GiveUp();
    void Ask(NoticeUIData question);

    void StartRound(TicketType paidWith);
    Routine CatchUp();
    Routine PresentEggs(bool isGuided);
    Routine ResolvePick(int egg);
    Routine PutEggsAway();
    Routine ClaimRewards();

    Model& _model;
    Ref<DialogBoxCtr> _hare;
    Ref<EggGroup> _eggs;
    Ref<RewardRow> _rewards;
    Ref<ProgressTrack> _track;
    Ref<Label> _timer, _giftTimer;
    Ref<UIWindow> _question;
    bool _isInRound = false;
};

}  // namespace Easter2022
