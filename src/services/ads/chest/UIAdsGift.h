#pragma once
#include "meta/levelui/LevelDialog.h"

// Offers the gift chest for a video, in one of two looks. The first close only asks whether to give it up.
class UIAdsGift : public LevelDialog {
public:
    static Ref<UIAdsGift> Open();

private:
    enum class View { Offer, Confirmation };

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override;
    bool IsUseNewUI() const;
    void InitViewStatus(View view);
    void OnWatch();
    void OnClose();
    void AskOnceMore();

    Ref<Node> _root, _watchButton;
    View _view = View::Offer;
    Tween _buttonReturn;
};
