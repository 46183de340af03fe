/*
 * Puts the journal together as a book of papers and answers the clicks on it. The fixed pages and
 * the buttons are looked up once; the hotels' pages are copied anew at each opening, before the
 * book is set up with them. The pages report clicks as events, and the handlers here turn these
 * into a flip, a help panel or the reward bubble. MakePapers also fills _mapPageMap and
 * _curHotelPage, which tell where a hotel lies, so they fit only the book of the latest opening.
 */
#include "meta/journal/JournalController.h"

#include <algorithm>

#include "config/world/WorldConfigModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(JournalController, UINameConst::JournalUI)

void JournalController::PrivateAwake() {
    _book = GetItem<FlipPageEffect>("Root/PageGroup/BookPro");
    const Node* book = &_book->Host();
    _groupInfo = FindObj("JournalUI_Group_L", book)->Add<JournalGroupInfoUI>();
    _hotelList = FindObj("JournalUI_Group_R", book)->Add<JournalHotelListUI>();
    _hotelInfoObj = FindObj("JournalUI_Hotel_L", book);
    _hotelCommentObj = FindObj("JournalUI_Hotel_R", book);
    _emptyPage = FindObj("EmptyPage", book);
    _rewardWindow = FindObj("Root/JournalUIRewardTip")->Add<JournalRewardTip>();

    auto back = [this](Node&) { ClickOnPage(_book->CurrentPaper() - 1); };
    auto forward = [this](Node&) { ClickOnPage(_book->CurrentPaper() + 1); };
    auto home = [this](Node&) { ClickOnPage(HomePage); };
    // The numbers are ShownX and HiddenX: the tabs on the left slide out from -425 to -509, the
    // one on the right from 459 to 524.
    _prePageBtn = {BindClick("Root/PageButtonGroup/PageUpBtn", back), -509, -425};
    _nextPageBtn = {BindClick("Root/PageButtonGroup/PageDownBtn", forward), 524, 459};
    _gotoGroupBtn = {BindClick("Root/PageButtonGroup/LeftGotoBtn", home), -509, -425};
    OnClick("Root/CloseButton", {this, &JournalController::ClickOnClose});
}

void JournalController::AddEventListener() {
    _book->OnFlip.Add({this, &JournalController::OnFlipPageEnd});
    AddEvent(EventEnum::OnClickReputationReward, {this, &JournalController::ClickOnReward});
    AddEvent(EventEnum::OnClickJournalHotelItem, {this, &JournalController::ClickOnHotelItem});
    for (auto [event, path] : {std::pair(EventEnum::OnClickJournalHotelHelp, "Root/JournalUIHelp_Normal"),
                               std::pair(EventEnum::OnClickJournalVipHelp, "Root/JournalUIHelp_Special")}) {
        // The panel is looked up while binding, so each of the two handlers holds its own.
        AddEvent(event, {this, [panel = FindObj(path)](const BaseEvent&) { ShowUntilTap(panel); }});
    }
}

void JournalController::OnOpenWindow(const Args&) {
    constexpr float flipSeconds = 0.4f;
    // Tweens left on the book end here, before MakePapers destroys the pages they may still be
    // moving.
    Tween::CompleteAll(*_book);
    FindObj("Root")->SetLocalScale(1);  // the book measures its pages
    std::vector<Paper> papers = MakePapers();
    _book->PageFlipTime = flipSeconds;
    _book->HasTransparentPages = false;
    _book->StartFlippingPaper = HomePage;
    // Has to be read before the papers are moved into Init. Two hotels make four papers, so
    // flipping runs from 1 to 3.
    _book->EndFlippingPaper = int(papers.size()) - 1;
    _book->Init(std::move(papers), _curHotelPage);
    // Called by hand, so that the tabs fit the starting page without waiting for a flip.
    OnFlipPageEnd();

    Tamberlo::RedPointCenter::Instance().Set("reputation", 0);
    // The guides are checked from Appear's callback, when the pages they point at have been made.
    Appear([] { HotelWorldGuideManager::Instance().CheckContinue(); });
}

// --- Pages ----------------------------------------------------------------------------------------------------------

static std::vector<int> OpenHotels() {
    std::vector<int> ids;
    for (auto& map : WorldConfigModel::GetConfigMaps(true)) {
        int id = map->MapId;
        if (HotelMapModel::Instance().IsUnlock(id) && !HotelMapModel::IsActivityMap(id)) ids.push_back(id);
    }
    // The order of the ids becomes the order of the hotels in the book.
    std::ranges::sort(ids);
    return ids;
}

// A hotel's left page is the back of the paper before its own.
std::vector<Paper> JournalController::MakePapers() {
    // The copies of the last opening go first. The exchange leaves _hotelPages empty, ready for
    // CopyPage to fill again.
    for (auto& page : std::exchange(_hotelPages, {})) page->Destroy();
    _mapPageMap.clear();
    _curHotelPage = 0;

    std::vector<int> hotels = OpenHotels();
    _groupInfo->Show(hotels);
    _hotelList->Show();
    // The back of paper 0 and the front of paper 1 lie side by side when the book is open at
    // HomePage.
    std::vector<Paper> papers{{_emptyPage, _groupInfo->Host()}, {_hotelList->Host(), _emptyPage}};
    for (int mapId : hotels) {
        auto& left = CopyPage(*_hotelInfoObj).Add<JournalHotelInfoUI>();
        auto& right = CopyPage(*_hotelCommentObj).Add<JournalHotelRightUI>();
        left.Show(mapId);
        right.Show(mapId);
        // The number is taken before the push, so it is that of the paper with the hotel's right
        // page on its front. The first hotel gets 2: its left page replaces the empty back of
        // paper 1, and its right page starts paper 2.
        _mapPageMap[mapId] = int(papers.size());
        papers.back().Back = left.Host();
        papers.push_back({right.Host(), _emptyPage});
        // Only the hotel the player is in is remembered, for the guides and for
        // ClickOnGotoCurHotelPage.
        if (mapId != ClientMgr::Instance().CurMapId()) continue;
        _curHotelInfoUI = left;
        _curHotelRightUI = right;
        _curHotelPage = _mapPageMap[mapId];
    }
    return papers;
}

Node& JournalController::CopyPage(const Node& templet) {
    // Recorded so that the next opening can destroy it. The reference is to the node and not to
    // the list's entry, so it stays good when the list grows.
    return *_hotelPages.emplace_back(templet.CopyTo(_book->Host()));
}

void JournalController::OnFlipPageEnd() {
    int paper = _book->CurrentPaper();
    // With flipping from 1 to 3, paper 1 shows just the way forward, paper 2 all three tabs, and
    // paper 3 the two that lead back.
    _prePageBtn.Slide(paper > _book->StartFlippingPaper);
    _nextPageBtn.Slide(paper < _book->EndFlippingPaper);
    _gotoGroupBtn.Slide(paper != HomePage);
}

void JournalController::Tab::Slide(bool shown) const {
    constexpr float seconds = 0.25f;
    // Without this, an earlier slide would pull against the new one, and its end could switch off
    // a button that has just been shown again.
    Tween::KillAll(*Button);
    if (shown) Button->SetActive(true);
    Tween slide = Tween::MoveAnchored(*Button, {shown ? ShownX : HiddenX, 0}, seconds, {1, 0});
    // A tab on its way in stays visible until it has arrived.
    if (!shown) slide.OnComplete([button = Button] { button->SetActive(false); });
}

// --- Clicks ---------------------------------------------------------------------------------------------------------

void JournalController::ClickOnPage(int paper) {
    PlayClickSound();
    _book->FlipToPage(paper);
}

void JournalController::ClickOnClose() {
    PlayCancelSound();
    Dismiss();
}

void JournalController::ClickOnHotelItem(const BaseEvent& event) {
    auto row = event.Get<Row<HotelReputationModel::Reputation>>(0);
    // A locked hotel may send an empty row, and one without pages has no paper; both clicks do
    // nothing. Asking contains first keeps the lookup from adding an entry for paper 0.
    if (row && _mapPageMap.contains(row->MapId)) _book->FlipToPage(_mapPageMap[row->MapId]);
}

void JournalController::ClickOnReward(const BaseEvent& event) {
    const auto& fame = HotelReputationModel::Instance();
    int mapId = event.Get<int>(0);
    // The reward belongs to the level after the present one. At the top there is no such row, and
    // no bubble.
    auto next = fame.GetReputationConfig(mapId, fame.GetCurLv(mapId) + 1);
    if (!next) return;
    _rewardWindow->Show(*next);
    // Show leaves a hidden bubble off when the row has no rewards, and then there is nothing to
    // wait for a tap.
    if (_rewardWindow->Host().IsOn()) ShowUntilTap(_rewardWindow->Host());
}

void JournalController::ShowUntilTap(Ref<Node> panel) {
    panel->SetActive(true);
    CommonUtils::BubbleCloseButton([panel] {
        PlayCancelSound();
        // The panel may be gone by the time of the tap, so the reference is tested first.
        if (panel) panel->SetActive(false);
    });
}
