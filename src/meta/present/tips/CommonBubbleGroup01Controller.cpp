/*
 * Builds a reward bubble from a template inside a given node and hides it again after a delay.
 * MakeTip loads, places and fills the bubble once and leaves it visible; no timer runs until the
 * caller uses Show, which can be called again and again on the same bubble.
 */
#include "meta/present/tips/CommonBubbleGroup01Controller.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"

static const char* const s_templet = "UI/TarvikUI/TipBox/CommonBubbleGroup01";

Ref<CommonBubbleGroup01Controller> CommonBubbleGroup01Controller::MakeTip(const std::string& title,
                                                                          const std::vector<int>& ids,
                                                                          const std::vector<int>& numbers,
                                                                          Node& parent) {
    auto templet = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(s_templet);
    // Without the template the caller gets null and has to check for it before Show.
    if (!templet) {
        Ferrunkit::DebugUtil::LogError("{0} null", s_templet);
        return nullptr;
    }
    Node& bubble = templet->MakeIn(parent);
    CommonUtils::AddChild(parent, bubble);
    bubble.SetActive(true);
    auto& tip = bubble.Add<CommonBubbleGroup01Controller>();
    tip.Init(title, ids, numbers);
    return tip;
}

void CommonBubbleGroup01Controller::Init(const std::string& title, const std::vector<int>& ids,
                                         const std::vector<int>& numbers) {
    Host().FindDeep("TitleText")->Get<Label>()->SetText(title);
    auto cell = Host().FindDeep("RewardCell");
    // The cell in the template is only a model. It stays hidden, and so each copy has to be
    // switched on.
    cell->SetActive(false);
    // Ids and numbers go in pairs, and the longer list is cut: three ids with two numbers give two
    // cells.
    for (size_t i = 0; i < std::min(ids.size(), numbers.size()); ++i) {
        Node& shown = cell->CopyTo(*cell->Parent());
        shown.SetActive(true);
        shown.Get<Image>("IconImage")->SetSprite(HotelItemModel::GetItemSprite(ids[i]));
        shown.Get<Label>("CountText")->SetText(CommonUtils::GetItemText(ids[i], numbers[i]));
    }
}

void CommonBubbleGroup01Controller::Show() {
    Host().SetActive(true);
    // A second Show after 1 second has to drop the first timer, or the bubble would vanish at 1.5
    // seconds and not at 2.5.
    _delayHide.Stop();
    _delayHide = StartRoutine(CommonUtils::DelayWork(1.5f, {this, [this] { Host().SetActive(false); }}));
}
