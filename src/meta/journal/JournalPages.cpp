/*
 * Fills the journal's pages from the configuration and the player's reputation. Lists keep their
 * items from one filling to the next: missing ones are made, all are hidden, and those that get
 * data switch themselves on again. An item without data therefore just stays out of sight. Clicks
 * are not answered here; they go out as events that carry a map's id, a reputation row or nothing,
 * and the journal's window decides what follows.
 */
#include "meta/journal/JournalPages.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "meta/journal/JournalContent.h"
#include "meta/journal/JournalStarObj.h"
#include "meta/levelui/LevelDialog.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIRoot.h"

using JournalContent::JournalIconAtlas;
using JournalContent::JournalImageAtlas;
using Tamberlo::UI::Journal::JournalStarObj;

// Leaves the list with at least so many items, all of them hidden.
template <class Item>
static void PrepareItems(std::vector<Ref<Item>>& items, size_t count, const char* templet, Node& parent) {
    while (items.size() < count) items.push_back(UIRoot::LoadTemplet(templet)->MakeIn(parent).Add<Item>());
    // Includes those beyond the count: a list that had eight items and now needs five keeps three
    // hidden for later.
    for (auto& item : items) item->Hide();
}

// The handler keeps the bare pointer, so the event's name has to outlive the button, as a constant
// does.
static void BindHelp(Button& button, const char* event) {
    button.Clicked.Add([event] {
        PlayClickSound();
        CommonEvent::DispatchEvent(event);
    });
}

// --- The group and its hotels ---------------------------------------------------------------------------------------

void JournalGroupInfoUI::OnCreate() {
    BindHelp(*Host().Get<Button>("BottomGroup/HelpButton"), EventEnum::OnClickJournalVipHelp);
}

void JournalGroupInfoUI::Show(const std::vector<int>& mapIds) {
    int stars = 0;
    for (int mapId : mapIds) {
        // A reputation level counts as that many stars. Hotels at levels 3 and 2 and one without a
        // row make 5.
        if (auto row = HotelReputationModel::Instance().GetMapCurReputationConfig(mapId)) stars += row->Level;
    }
    Host().Get<Label>("BottomGroup/Text")->SetText(std::to_string(stars));
    SetTerm(*Host().Get<Label>("MiddleGroup/Scroll View/HotelIntroduction/Content/Text"),
            HotelConfigManager::Instance().HotelGlobalConfig->GroupDescription);
}

void JournalHotelListUI::Show() {
    // Takes in locked hotels too, unlike the book's double pages, so an item here may have no
    // paper to lead to.
    auto maps = WorldConfigModel::GetConfigMaps(true);
    PrepareItems(_itemList, maps.size(), "TarvikUI/JournalUI/JournalUI_Group_Item",
                 *Host().Find("HotelItems/Viewport/Content"));
    for (size_t i = 0; i < maps.size(); ++i) {
        if (HotelMapModel::Instance().IsUnlock(maps[i]->MapId)) {
            // An open hotel without a reputation row stays hidden, since the item's Show leaves at
            // once on an empty row.
            _itemList[i]->Show(HotelReputationModel::Instance().GetMapCurReputationConfig(maps[i]->MapId));
        } else {
            _itemList[i]->ShowUnlock();
        }
    }
}

void JournalHotelItemUI::OnCreate() { Host().Get<Button>()->Clicked.Add({this, &JournalHotelItemUI::ClickOnJump}); }

void JournalHotelItemUI::Show(const Row<Reputation>& row) {
    if (!row) return;
    // Kept for ClickOnJump, which sends the whole row; the window reads the map's id from it.
    _curData = row;
    SwitchLock(false);
    // Level 3 lights Star0 to Star2. Levels above 5 light all five.
    JournalStarObj(Host().Find("StarGroup")).ShowStar(row->Level);
    Host().Get<Label>("HotelName/text")->SetText(JournalContent::Name(row->MapId));
    Host().Get<Image>("HotelName/Logo")->SetSprite(HotelUtils::GetSprite(JournalIconAtlas, row->HotelImage));
    Host().Get<Image>()->SetSprite(HotelUtils::GetSprite(JournalImageAtlas, row->HotelBackImage));
    Host().SetActive(true);
}

// Leaves _curData alone: for a hotel that has not been shown open it is still empty, and the
// window ignores a click that brings an empty row.
void JournalHotelItemUI::ShowUnlock() {
    SwitchLock(true);
    Host().SetActive(true);
}

void JournalHotelItemUI::SwitchLock(bool locked) {
    // Despite its name, the node "Unlock" is what a locked hotel shows; the other parts are on
    // only when it is open.
    Host().Find("Unlock")->SetActive(locked);
    for (const char* part : {"HotelName", "StarGroup", "Arrow"}) Host().Find(part)->SetActive(!locked);
}

void JournalHotelItemUI::ClickOnJump() {
    PlayClickSound();
    CommonEvent::DispatchEvent(EventEnum::OnClickJournalHotelItem, _curData);
}

// --- One hotel ------------------------------------------------------------------------------------------------------

void JournalHotelInfoUI::OnCreate() {
    BindHelp(*Host().Get<Button>("BottomGroup/Top/HelpButton"), EventEnum::OnClickJournalHotelHelp);
    Host().Get<Button>("BottomGroup/Bottom/Reward")->Clicked.Add({this, &JournalHotelInfoUI::ClickOnShowReward});
}

void JournalHotelInfoUI::Show(int mapId) {
    const auto& fame = HotelReputationModel::Instance();
    // Must be set before ShowExperience, which takes the hotel from here, as does the later click
    // on the reward.
    _curMapId = mapId;
    int level = fame.GetCurLv(mapId);
    JournalStarObj(Host().Find("MiddleGroup/StarGroup")).ShowStar(level);
    Host().Get<Label>("MiddleGroup/StarRated/Text")->SetText(JournalContent::Rating(level));
    Host().Get<Label>("TopGroup/Name/Text")->SetText(JournalContent::Name(mapId));
    ShowExperience();

    auto row = fame.GetMapCurReputationConfig(mapId);
    Image& picture = *Host().Get<Image>("TopGroup/PagePicture");
    // Without a row, or with a picture that can't be loaded, the sprite is null, and the next line
    // hides the image instead of showing it blank.
    picture.SetSprite(row ? JournalContent::Picture("JournalPage", mapId, row->HotelImageIcon) : nullptr);
    picture.Host().SetActive(bool(picture.Picture()));
    Host().SetActive(true);
}

void JournalHotelInfoUI::ShowExperience() {
    const auto& fame = HotelReputationModel::Instance();
    // Both are totals and not the experience within the present level, which the comments go by.
    // So the bar doesn't start from empty after a new star: 300 of 400 fills it to 0.75 and reads
    // "300/400".
    int total = fame.GetMapTotalExp(_curMapId), needed = fame.GetTotalExpToNextLv(_curMapId);
    bool canRise = fame.GetCurLv(_curMapId) < fame.GetMaxLevel(_curMapId);
    Host().Get<Label>("BottomGroup/Top/Text")->SetText(std::to_string(total));

    Node& way = *Host().Find("BottomGroup/Bottom");
    // Exactly one of the two is on: the reward while there is a star to gain, the trophy at the
    // highest level.
    way.Find("Reward")->SetActive(canRise);
    way.Find("Trophy")->SetActive(!canRise);
    way.Get<Label>("Reward/Count")->SetText(std::to_string(needed));
    // At the highest level, or when nothing is needed, the bar is full; the test also keeps a zero
    // out of the division.
    way.Get<Slider>("ExpBar")->SetValue(canRise && needed > 0 ? float(total) / float(needed) : 1);
    Label& progress = *way.Get<Label>("ExpBar/ProgressText");
    if (canRise) {
        progress.SetText(Format("{0}/{1}", total, needed));
    } else {
        SetTerm(progress, "&key.UI_HotelJournal_MaxLevel");
    }
}

void JournalHotelInfoUI::ClickOnShowReward() {
    PlayClickSound();
    // Sends just the map's id; the window looks up the row of the next level itself.
    CommonEvent::DispatchEvent(EventEnum::OnClickReputationReward, _curMapId);
}

void JournalHotelRightUI::Show(int mapId) {
    const auto& fame = HotelReputationModel::Instance();
    // Without a row the introduction and the logo stay as they are, but the comments below are
    // still filled in.
    if (auto row = fame.GetMapCurReputationConfig(mapId)) {
        SetTerm(*Host().Get<Label>("TopGroup/ScrollView/HotelIntroduction/Content/Text"), row->HotelDescription);
        Host().Get<Image>("TopGroup/HotelLogo")->SetSprite(HotelUtils::GetSprite(JournalIconAtlas, row->HotelImage));
    }
    std::vector<int> ids = JournalContent::CommentIds(mapId);
    PrepareItems(_itemList, ids.size(), "TarvikUI/JournalUI/JournalUI_Hotel_Item",
                 *Host().Find("PopularReviews/Viewport/Content"));
    for (size_t i = 0; i < ids.size(); ++i) {
        auto comment = fame.HotelCommentConfigMap.Get(ids[i]);
        // An id without a configured comment is logged, and its item stays hidden. The others keep
        // their places, the newest first.
        if (!comment) Ferrunkit::DebugUtil::LogError("未配置的评论id:{0}", ids[i]);
        _itemList[i]->Show(comment);
    }
}

void JournalCommentItem::Show(const Row<Tamberlo::Config::Reputation::Comment>& comment) {
    if (!comment) return;
    Host().Get<Image>("HeadImage")->SetSprite(HotelUtils::GetSprite(JournalImageAtlas, comment->CommentImage));
    SetTerm(*Host().Get<Label>("Name"), comment->CommentName);
    SetTerm(*Host().Get<Label>("Text"), comment->CommentMain);
    Host().SetActive(true);
}

// --- What the next star pays ----------------------------------------------------------------------------------------

void UIReputationRewardCell::UpdateDisplay(int itemId, int itemNum) {
    // Leaves before anything is written, so the cell remains hidden as JournalRewardTip::Show left
    // it.
    if (!HotelItemModel::GetItemConfigByID(itemId)) return;
    Host().Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(itemId));
    Host().Get<Label>("Count")->SetText(CommonUtils::GetItemText(itemId, itemNum));
    Host().SetActive(true);
}

void JournalRewardTip::Show(const Tamberlo::Config::Reputation::Reputation& row) {
    // Ids and numbers are pairs by position, and the shorter list decides: three ids with two
    // numbers give two cells.
    size_t count = std::min(row.RewardIds.size(), row.RewardNums.size());
    // The bubble isn't switched on here, which is how the journal's window learns that there is
    // nothing to show.
    if (count == 0) return;
    Node& cells = *Host().Find("Middle");
    while (_cellList.size() < count)
        _cellList.push_back(cells.Find("Icon")->CopyTo(cells).Add<UIReputationRewardCell>());
    // Cells are added but not removed, so after a tip with three rewards one with two must hide
    // the third.
    for (auto& cell : _cellList) cell->Hide();
    for (size_t i = 0; i < count; ++i) _cellList[i]->UpdateDisplay(row.RewardIds[i], row.RewardNums[i]);
    Host().SetActive(true);
}
