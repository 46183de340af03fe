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

protected:
    struct CardStatus {
        PostCardModel::RoomOpenState State;
        PostCardModel::Progress Progress;
        std::string Dates;
    };

    // In these the cup's album differs.
    virtual void AddTabs();  // and selects one
    virtual void RememberTab(int position);
    virtual bool OffersSharing() const { return true; }
    virtual CardStatus StatusOf(const PostCard& card) const;
    virtual bool JoinDownload(const PostCard& card);  // false when none runs
    virtual void StartDownload(const PostCard& card);
    virtual void Enter(const Row<PostCard>& card);  // the album has closed

    Node& AddTab(const Row<PostCard>& card);
    void Select(const Row<PostCard>& card);
    PostCardModel::OnProgress ProgressListener();
    PostCardModel::OnFinish FinishListener();

private:
    struct Tab {
        Row<PostCard> Card;
        Ref<Node> Button;
    };

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;

    void ScrollTo(size_t position);
    void LoadPage(Row<PostCard> card);
    void ShowPictures(const PostCard& card);
    void ShowProgress(const PostCard& card);
    void ShowShareReward(bool isReady);
    void ShowPlayFace(std::string_view name);
    void ShowDownloaded(float rate);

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
