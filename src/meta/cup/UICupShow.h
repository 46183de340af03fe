#pragma once
#include "config/hub/EventModules.h"
#include "meta/postcards/UIPostCardController.h"

namespace ChallengeCup {

// The album of post cards, with the cup's rooms in it.
class UICupShow : public UIPostCardController {
public:
    static Ref<UICupShow> Show(bool isFromDownLoad = false);  // true: from outside of the cup
    static Row<PostCard> ConvertCupShowToPostCard(const Tamberlo::ConfigHub::ChallengeCupUserGroup::CupShow& row);

private:
    void AddTabs() override;
    void RememberTab(int) override {}
    bool OffersSharing() const override { return false; }
    CardStatus StatusOf(const PostCard& card) const override;
    bool JoinDownload(const PostCard& card) override;
    void StartDownload(const PostCard& card) override;
    void Enter(const Row<PostCard>& card) override;

    bool _isFromDownLoad = false;
};

}  // namespace ChallengeCup
