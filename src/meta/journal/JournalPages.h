#pragma once
#include <vector>

#include "config/features/HotelConfigs.h"
#include "engine/scene/Node.h"

// The pages of the journal and what lies on them. They are filled while they are still hidden, and speak to the
// journal's window over the main bus.

// The first page on the left: the player's group of hotels, and all of its stars.
class JournalGroupInfoUI : public Component {
public:
    void Show(const std::vector<int>& mapIds);

private:
    void OnCreate() override;
};

// One hotel in the list.
class JournalHotelItemUI : public Component {
public:
    using Reputation = Tamberlo::Config::Reputation::Reputation;

    void Show(const Row<Reputation>& row);
    void ShowUnlock();  // one that has yet to be opened
    void Hide() { Host().SetActive(false); }

private:
    void OnCreate() override;
    void SwitchLock(bool locked);
    void ClickOnJump();

    Row<Reputation> _curData;
};

// The first page on the right: all hotels there are.
class JournalHotelListUI : public Component {
public:
    void Show();

private:
    std::vector<Ref<JournalHotelItemUI>> _itemList;
};

// A hotel's left page: its picture, its stars, and the way to the next one.
class JournalHotelInfoUI : public Component {
public:
    void Show(int mapId);
    Ref<Node> GetStarRateRect() const { return Host().Find("MiddleGroup/StarRated"); }
    Ref<Node> GetReputationRect() const { return Host().Find("BottomGroup"); }

private:
    void OnCreate() override;
    void ShowExperience();
    void ClickOnShowReward();

    int _curMapId = 0;
};

// What one guest has written.
class JournalCommentItem : public Component {
public:
    void Show(const Row<Tamberlo::Config::Reputation::Comment>& comment);
    void Hide() { Host().SetActive(false); }
};

// A hotel's right page: what it is like, and what its guests say.
class JournalHotelRightUI : public Component {
public:
    void Show(int mapId);
    Ref<Node> GetCommentTopRect() const { return Host().Find("PopularReviews"); }

private:
    std::vector<Ref<JournalCommentItem>> _itemList;
};

// One reward in the tip.
class UIReputationRewardCell : public Component {
public:
    void UpdateDisplay(int itemId, int itemNum);  // an item that nobody knows isn't shown
    void Hide() { Host().SetActive(false); }
};

// A bubble with what a level of reputation pays.
class JournalRewardTip : public Component {
public:
    void Show(const Tamberlo::Config::Reputation::Reputation& row);
    void Hide() { Host().SetActive(false); }

private:
    std::vector<Ref<UIReputationRewardCell>> _cellList;
};
