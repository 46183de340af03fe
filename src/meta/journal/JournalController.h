#pragma once
#include <map>

#include "meta/journal/JournalPages.h"
#include "meta/levelui/LevelDialog.h"
#include "ui/figures/FlipPageEffect.h"

// The hotel journal: a book that begins with the player's group of hotels, and has a double page for each open one.
class JournalController : public LevelDialog {
public:
    // What a guide points at on the current hotel's pages; none on the map of an event.
    Ref<Node> GetStarRatingTrans() const { return _curHotelInfoUI ? _curHotelInfoUI->GetStarRateRect() : nullptr; }
    Ref<Node> GetReputationTrans() const { return _curHotelInfoUI ? _curHotelInfoUI->GetReputationRect() : nullptr; }
    Ref<Node> GetCommentTrans() const { return _curHotelRightUI ? _curHotelRightUI->GetCommentTopRect() : nullptr; }

    void ClickOnGotoCurHotelPage() { ClickOnPage(_curHotelPage); }

private:
    static constexpr int HomePage = 1;

    // A button that slides out from under the cover while it has somewhere to lead to.
    struct Tab {
        Ref<Node> Button;
        float ShownX = 0, HiddenX = 0;
        void Slide(bool shown) const;
    };

    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;

    std::vector<Paper> MakePapers();
    Node& CopyPage(const Node& templet);
    void OnFlipPageEnd();

    void ClickOnPage(int paper);
    void ClickOnClose();
    void ClickOnHotelItem(const BaseEvent& event);
    void ClickOnReward(const BaseEvent& event);
    static void ShowUntilTap(Ref<Node> panel);

    Ref<FlipPageEffect> _book;
    Tab _prePageBtn, _nextPageBtn, _gotoGroupBtn;
    Ref<JournalRewardTip> _rewardWindow;
    Ref<JournalGroupInfoUI> _groupInfo;
    Ref<JournalHotelListUI> _hotelList;
    Ref<Node> _hotelInfoObj, _hotelCommentObj, _emptyPage;

    std::vector<Ref<Node>> _hotelPages;
    std::map<int, int> _mapPageMap;  // papers by map
    Ref<JournalHotelInfoUI> _curHotelInfoUI;
    Ref<JournalHotelRightUI> _curHotelRightUI;
    int _curHotelPage = 0;
};
