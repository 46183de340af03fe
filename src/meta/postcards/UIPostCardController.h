#pragma once
#include <vector>

#include "meta/levelui/LevelDialog.h"
#include "meta/postcards/PostCardModel.h"

// The album: a tab for each post card, newest first, and the page of one, from which its rooms are fetched, entered or
// shared.
class UIPostCardController : public LevelDialog {
public:
    using PostCard = PostCardModel::PostCard;

    static Ref<UIPostCardController> Show();
    static int GetPostCardStartTime(const PostCard& card);  // in seconds; 0 when it isn't known

private:
    struct Tab {
        Row<PostCard> Card;
        Ref<Node> Button;
    };

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;

    void AddTab(const Row<PostCard>& card);
    void ScrollTo(size_t position);
    void Select(const Row<PostCard>& card);

    void LoadPage(Row<PostCard> card);
    void ShowPictures(const PostCard& card);
    void ShowProgress(const PostCard& card);
    void ShowShareReward(bool isReady);
    void ShowPlayFace(std::string_view name);
    void ShowDownloaded(float rate);
    PostCardModel::OnProgress ProgressListener();
    PostCardModel::OnFinish FinishListener();

    void OnClickBack();
    void OnClickPlay();
    void OnClickShare();

    std::vector<Tab> _tabs;
    Row<PostCard> _card;  // whose page is shown
    Ref<Node> _list, _middle, _playButton, _roomEffect;
    bool _canGoBack = false;
};

// What the album is for, on one screen that a tap closes.
class UIPostCardHelpController : public LevelDialog {
public:
    static Ref<UIPostCardHelpController> Show(Action onClose = nullptr);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool) override { std::exchange(_onClose, nullptr)(); }

    Action _onClose;
    bool _canClick = false;
};
