#pragma once
#include "events/common/views/EventWindow.h"
#include "events/tiles/Model.h"

namespace Thanksgiving {

// The board. At the first visit all rewards lie face up, until the player has them shuffled.
class UIMain : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventThanksGiving/ThanksGivingPanel";
    static void Open();
    static Ref<UIWindow> Get();

    UIMain();

private:
    void Bind() override;
    void Show(const Args& args) override;
    void OnAppeared() override { StartRoutine(OfferFirstGuide()); }
    void OnClose() override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;

    void MakeTiles();
    void ShowGift();
    void ShowTile(int index, const Row<Model::Reward>& reward);  // none: covered
    void ShowAllRewardsForGuide();
    void ShowRealRewards();
    void ShowButtons();
    void UpdateTokens();
    void OnUpdateTime();
    Vec2 TokenPlace() const;

    Routine OfferFirstGuide();
    Routine Shuffle();
    void OnClickCell(int index);
    Routine Uncover(int index);
    void OnClickAdvert();
    void OnAdvertEnd(bool isPaid);
    void OnClickGift();
    void OnClickGo();

    Model& _model;
    std::vector<Ref<Node>> _tiles;
    bool _isPreview = false;
    int _itemToFly = 0;  // granted, but no counter knows yet
    float _sinceUpdate = 0;
};

}  // namespace Thanksgiving
