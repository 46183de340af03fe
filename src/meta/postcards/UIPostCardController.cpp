/*
 * Shows the album: a column of tabs on the left and, for the chosen card, a page with its dates,
 * progress, pictures and one play button. Select marks a tab and hands its card to LoadPage, which
 * redraws the page from the models; a finished download or a newly rewarded share comes back
 * through LoadPage too. The card on show is kept in _card, which the listeners and buttons read.
 * The play button's visible face is also its state: OnClickPlay decides by it whether to enter, to
 * download or to do nothing. The help screen below has a similar guard against taps while it still
 * appears.
 */
#include "meta/postcards/UIPostCardController.h"

#include <algorithm>
#include <cstdio>

#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Preferences.h"
#include "engine/ui/Layout.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/RoomDownloads.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(UIPostCardController, PostCardModel::MainUIPath)
WINDOW_CLASS_AT(UIPostCardHelpController, PostCardModel::HelpUIPath)

using Ferrunkit::Asset::ResourcesManager;

static SpritePtr AlbumSprite(const std::string& name) {
    return ResourcesManager::Instance().GetSprite("Postcard/PostcardAtlas", name);
}

static bool AreRoomsReady(const PostCardModel::PostCard& card) {
    return std::ranges::all_of(card.RoomId, &RoomResDownloadUtil::IsRoomResReady);
}

Ref<UIPostCardController> UIPostCardController::Show() {
    return UIManager::Instance().OpenWindow<UIPostCardController>(PostCardModel::MainUIPath, UIWindowType::PopupTip);
}

// A start time already stored for the card wins over the configured text. The value is in seconds,
// and 0 stands for unknown, which sorts such a card behind all dated ones.
int UIPostCardController::GetPostCardStartTime(const PostCard& card) {
    if (int told = PostCardModel::StoredStartSeconds(card)) return told;
    int year = 0, month = 0, day = 0;
    // Reads a date such as 2022-03-15 or 2022/03/15 as 2022, 3 and 15. The skipped separators
    // don't count in the result, so 3 means that year, month and day were all found; whatever
    // follows the day is ignored.
    if (std::sscanf(card.ActivityTime.c_str(), "%4d%*c%2d%*c%2d", &year, &month, &day) != 3) return 0;
    // The time stamp is divided by 1000 to get the seconds this method promises.
    return int(Ferrunkit::Utils::GetDayTimeStamp(year, month, day) / 1000);
}

// --- Tabs -----------------------------------------------------------------------------------------------------------

void UIPostCardController::PrivateAwake() {
    _list = FindObj("Root/LeftGroup/ScrollView/Viewport/Content");
    _middle = FindObj("Root/MainGroup/MIddleGroup");
    _playButton = OnClick("Root/MainGroup/MIddleGroup/Bottom/PlayButton", {this, &UIPostCardController::OnClickPlay});
    OnClick("Root/MainGroup/MIddleGroup/ShareButton", {this, &UIPostCardController::OnClickShare});
    OnClick("Root/BtnReturn", {this, &UIPostCardController::OnClickBack});
    AddTabs();
}

void UIPostCardController::AddTabs() {
    const auto& all = Tamberlo::Config::PostCard::PostCardConfigManager::Instance().PostCardList;
    std::vector<Row<PostCard>> cards(all.begin(), all.end());
    // Without cards there is no page to fill, so the main group is hidden and nothing gets
    // selected.
    FindObj("Root/MainGroup")->SetActive(!cards.empty());
    if (cards.empty()) return;
    // Newest first. The sort is stable, so cards with equal or unknown start times keep the order
    // of the configuration.
    std::ranges::stable_sort(cards, std::greater(), [](auto& card) { return GetPostCardStartTime(*card); });
    for (auto& card : cards) AddTab(card);
    // The first card worth a visit in sorted order is opened, otherwise the newest. Its index in
    // cards is also its index in _tabs, because the tabs were added in this same order; ScrollTo
    // depends on that.
    auto chosen = std::ranges::find_if(cards, &PostCardModel::IsWorthAVisit);
    if (chosen == cards.end()) return Select(cards.front());
    Select(*chosen);
    ScrollTo(size_t(chosen - cards.begin()));
}

void UIPostCardController::OnOpenWindow(const Args&) {
    // Leaving is blocked until the window has appeared; OnClickBack ignores taps before then.
    Appear({this, [this] { _canGoBack = true; }});
}

void UIPostCardController::RememberTab(int position) {
    Preferences::Instance().SetInt(PostCardModel::IndexKey, position);
}

Node& UIPostCardController::AddTab(const Row<PostCard>& card) {
    Node& tab = ResourcesManager::Instance().LoadResource<Template>(PostCardModel::PageButtonPath)->MakeIn(*_list);
    tab.Get<Label>("Root/Mask/Text")->SetText(Localized(card->RoomName));
    tab.Get<Image>("Root/Image")->SetSprite(AlbumSprite(card->TabImage));
    // The position is taken before the tab is pushed, so it equals the tab's own index: the first
    // tab remembers 0, the second 1.
    BindClick(tab, [this, card, position = int(_tabs.size())](Node&) {
        RememberTab(position);
        Select(card);
    });
    _tabs.push_back({card, tab});
    return tab;
}

void UIPostCardController::ScrollTo(size_t position) {
    float spacing = _list->Get<RowLayout>()->Spacing.Y, height = _tabs[position].Button->Size().Y;
    // How far the tab's lower edge lies below the view. With spacing 10, height 100 and a view of
    // 400, position 5 gives 10 + 110 * 6 - 400 = 270, so the list moves up by 270; position 2
    // gives -60, which means the tab is visible already.
    float hidden = spacing + (spacing + height) * float(position + 1) - _list->Parent()->Size().Y;
    if (hidden <= 0) return;
    // Until the tabs are laid out the list seems pulled beyond its end, and would swing back.
    Ref<ScrollRect> view = _list->GetAbove<ScrollRect>();
    Tween::MoveAnchored(*_list, {0, hidden}, 0.5f, {0, 1}).SetEase(Ease::OutCirc).OnUpdate([view] { view->Stop(); });
}

void UIPostCardController::Select(const Row<PostCard>& card) {
    constexpr float SticksOut = 15;
    for (Tab& tab : _tabs) {
        bool isChosen = tab.Card == card;
        Node& root = *tab.Button->Find("Root");
        root.Find("Select")->SetActive(isChosen);
        // A tab may still be moving from an earlier choice. That move is ended first, or two of
        // them would pull the same node to different places.
        Tween::KillAll(root);
        Tween::MoveLocal(root, {isChosen ? SticksOut : 0, 0, 0}, 0.2f, {1, 0, 0});
    }
    LoadPage(card);
}

// --- The page -------------------------------------------------------------------------------------------------------

void UIPostCardController::LoadPage(Row<PostCard> card) {
    // Has to come first: ShowShareReward reads _card, and the listeners made in JoinDownload
    // remember it as the card they report for.
    _card = card;
    _middle->Get<Label>("Title/Title")->SetText(Localized(card->RoomName));
    GetItem<Label>("Root/MainGroup/Content")->SetText(Localized(card->ActivityDesc));
    ShowProgress(*card);
    ShowPictures(*card);

    bool isReady = AreRoomsReady(*card);
    // Rooms can be shared once their resources are there, and only in an album that offers
    // sharing; the reward bubble follows the same condition.
    _middle->Find("ShareButton")->SetActive(isReady && OffersSharing());
    ShowShareReward(isReady && OffersSharing());
    if (isReady) return ShowPlayFace("Play");
    // JoinDownload does two things: it tells whether a download of this card runs, and it hooks
    // this page's listeners to it. That is how progress shows again when the player turns back to
    // a card that is still loading.
    ShowPlayFace(JoinDownload(*card) ? "Download" : "UnDownload");
    // The bar may still hold the rate of another card, so it starts from zero until the next
    // report arrives.
    ShowDownloaded(0);
}

UIPostCardController::CardStatus UIPostCardController::StatusOf(const PostCard& card) const {
    std::string dates;
    auto state = PostCardModel::GetRoomState(card, &dates);
    return {state, PostCardModel::GetRoomDecorationData(card.Id), dates};
}

void UIPostCardController::ShowProgress(const PostCard& card) {
    using enum PostCardModel::RoomOpenState;
    auto [state, progress, dates] = StatusOf(card);
    _middle->Find("ScheduleStatus/NotStarted")->SetActive(state == Unopened);
    _middle->Find("ScheduleStatus/InProgress")->SetActive(state == Active);
    _middle->Find("ScheduleStatus/TheEnd")->SetActive(state == Over);

    auto [owned, total] = progress;
    Node& renovation = *_middle->Find("Bottom/DecorationExp");
    // The range is set before the value, so that the value is measured against this card's total
    // and not against that of the page before.
    renovation.Get<Slider>("ExpBar")->SetRange(0, float(total));
    renovation.Get<Slider>("ExpBar")->SetValue(float(owned));
    renovation.Get<Label>("ExpBar/ProgressText")->SetText(Format("{0}/{1}", owned, total));
    renovation.Get<Label>("ExpBar/Describe")->SetText(dates);
    // The hint is for a card whose event is over while something is still left to furnish.
    renovation.Find("Tip")->SetActive(owned < total && state == Over);
}

void UIPostCardController::ShowPictures(const PostCard& card) {
    UIUtils::SetImage(GetItem<Image>("Root/MainGroup/Image"), PostCardModel::RoomMainPath + card.RoomImage);
    _middle->Get<Image>("Title/TitleBG")->SetSprite(AlbumSprite(card.TitleImage));
    // The old effect goes before the early return below, so a card without particles doesn't keep
    // those of the card shown before.
    if (auto before = std::exchange(_roomEffect, nullptr)) before->Destroy();
    if (card.RoomParticles.empty()) return;
    std::string path = Format("{0}/{1}", PostCardModel::UIResourcePath, card.RoomParticles);
    if (auto effect = ResourcesManager::Instance().LoadResource<Template>(path)) {
        _roomEffect = effect->MakeIn(*FindObj("Root/MainGroup/EffectGroup"));
    }
}

void UIPostCardController::ShowShareReward(bool isReady) {
    Node& bubble = *_middle->Find("Bubble");
    const auto& reward = _card->ShareReward;
    // The reward is read from two entries, the item and its count, so a shorter list shows no
    // bubble. A reward already received shows none either.
    bubble.SetActive(isReady && reward.size() >= 2 && !PostCardModel::HasSharedReward(_card));
    if (!bubble.IsOn()) return;
    CommonUtils::SetRewardIconAndCount(bubble.Get<Image>("Icon"), bubble.Get<Label>("Count"), reward[0], reward[1], 0,
                                       "+");
}

void UIPostCardController::ShowPlayFace(std::string_view name) {
    // Turns on the child with the given name and turns off the others. OnClickPlay looks at these
    // same children, so the names passed here must match theirs.
    for (auto& face : _playButton->Children()) face->SetActive(face->Name == name);
}

// --- Downloads ------------------------------------------------------------------------------------------------------

bool UIPostCardController::JoinDownload(const PostCard& card) {
    return PostCardModel::I().IsRoomDownloading(card.Id, ProgressListener(), FinishListener());
}

void UIPostCardController::StartDownload(const PostCard& card) {
    PostCardModel::I().StartDownload(card.Id, ProgressListener(), FinishListener());
}

void UIPostCardController::ShowDownloaded(float rate) {
    _playButton->Get<Slider>("Download/Progress")->SetValue(rate);
    // The rate runs from 0 to 1 and the percentage is cut, not rounded: 0.257 shows as 25%.
    _playButton->Get<Label>("Download/Progress/ProgressText")->SetText(Format("{0}%", int(rate * 100)));
}

// A download goes on while the player turns to another page, or closes the album.
PostCardModel::OnProgress UIPostCardController::ProgressListener() {
    // The listener remembers the card for which it was made. When the player has turned to another
    // page, its reports are dropped instead of moving the wrong card's bar.
    auto show = [this, card = _card](float rate) {
        if (_card == card) ShowDownloaded(rate);
    };
    return {this, show};
}

PostCardModel::OnFinish UIPostCardController::FinishListener() {
    // Holds a reference that is checked, so a failure is still told after the album has gone. What
    // is reloaded is the page on show at the end of the frame, which may be another card's; after
    // a failure this also brings the download face back.
    return [album = Ref<UIPostCardController>(*this)](bool success) {
        if (!success) UIInterface::ShowMsgBox({.DescString = "UI_notice_connect_error"});
        if (album) album->StartRoutine(CommonUtils::EndOfFrameWork([album] { album->LoadPage(album->_card); }));
    };
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void UIPostCardController::OnClickBack() {
    if (!_canGoBack) return;
    PlayCancelSound();
    Dismiss();
}

void UIPostCardController::Enter(const Row<PostCard>& card) {
    // A card whose event runs goes to the event's own room mode; the rest of this method serves
    // the others.
    if (PostCardModel::IsActivityOpening(card->Id)) return PostCardModel::I().EnterCurrentActivityRoom(card);
    auto isComplete = [](int roomId) { return Gameplay::RoomManager::Instance().GetRoom(roomId)->IsComplete(); };
    auto unfinished = std::ranges::find_if_not(card->RoomId, isComplete);
    // The first unfinished room is entered: with rooms 1, 2 and 3 and only 1 complete, that is 2.
    // When all are complete it is the first one again. Init must come before EntryPostCardRoom,
    // which takes the room from it.
    PostCardRoomModel::I().Init(unfinished == card->RoomId.end() ? card->RoomId.front() : *unfinished);
    PostCardRoomModel::I().EntryPostCardRoom(card);
}

void UIPostCardController::OnClickPlay() {
    // A download is running for this card, so a further tap must not start it again.
    if (_playButton->Find("Download")->IsOn()) return;
    PlayClickSound();
    // The card is copied because the window is dismissed before Enter uses it.
    Row<PostCard> card = _card;
    if (_playButton->Find("Play")->IsOn()) {
        DismissNow();
        return Enter(card);
    }
    ShowPlayFace("Download");
    StartDownload(*card);
}

void UIPostCardController::OnClickShare() {
    PlayClickSound();
    auto onShared = [this](bool success, Row<PostCard> card) {
        // A repeated share pays nothing. For a first one the reward starts from the share button,
        // and the page is loaded anew so that its bubble disappears.
        if (!success || PostCardModel::HasSharedReward(card)) return;
        Vec3 from = _middle->Find("ShareButton")->Position();
        PostCardModel::GetShareReward(card, {from.X, from.Y}, {});
        LoadPage(card);
    };
    PostCardModel::ShareRoom(_card, {this, onShared});
}

// --- Help -----------------------------------------------------------------------------------------------------------

Ref<UIPostCardHelpController> UIPostCardHelpController::Show(Action onClose) {
    return UIManager::Instance().OpenWindow<UIPostCardHelpController>(PostCardModel::HelpUIPath, UIWindowType::PopupTip,
                                                                      {onClose});
}

void UIPostCardHelpController::PrivateAwake() {
    OnClick("", [this] {
        if (_canClick) Dismiss();
    });
}

void UIPostCardHelpController::OnOpenWindow(const Args& args) {
    // Kept until OnCloseWindow, which takes it out and calls it, so one opening tells its end
    // once.
    _onClose = args.Get<Action>(0, nullptr);
    Appear({this, [this] { _canClick = true; }});
}
