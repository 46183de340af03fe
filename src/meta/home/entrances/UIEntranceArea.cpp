/*
 * Keeps the buttons of one area in step with the entrances that ControlCenterModel knows. Events
 * or a call from UIEntrance lead to UpdateButton, which creates or removes buttons, and then to
 * SortButtons, which puts their nodes in order. Red points change both an entrance's CurrentOrder
 * and the set _reds, from which the arrows learn whether something lit is out of sight. Sorting
 * and arrows are virtual, as a folding area does them otherwise.
 */
#include "meta/home/entrances/UIEntranceArea.h"

#include <ranges>

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "meta/home/entrances/MergeEntranceButton.h"
#include "meta/home/entrances/UIEntrance.h"

void UIEntranceArea::Init(int areaId) {
    _areaId = areaId;
    // Comes before all else that is set up here, since UpdateArrows and the buttons' creation rely
    // on _scroll.
    _scroll = GetComponent<ScrollRect>();
    _scroll->Changed.Add({this, &UIEntranceArea::UpdateArrows});
    UpdateArrows();
    Listen(EventEnum::OnEntranceUpdate, {this, &UIEntranceArea::OnEntranceUpdate});
    Listen(EventEnum::OnRedUpdate, {this, &UIEntranceArea::OnChildGroupRedUpdate});
    Listen(EntranceFold::StateEvent, {this, &UIEntranceArea::OnRefreshMergeEntranceState});
    Listen(EventEnum::HOTEL_ENTRANCE_Destroy, {this, &UIEntranceArea::OnSpecialOfferDestroy});
}

void UIEntranceArea::SetScrollable(bool scrollable) {
    _scroll->Vertical = scrollable;
    // The background catches touches only while there is something to drag.
    if (auto background = GetComponent<Graphic>()) background->TakesHits = scrollable;
}

// --- Which buttons there are ----------------------------------------------------------------------------------------

void UIEntranceArea::UpdateButtons() {
    for (const auto& info : ControlCenterModel::GetEntranceInfosByArea(_areaId)) UpdateButton(info.t);
    SortButtons();
}

// Of several of one kind, the newest that isn't to be shown speaks for the older ones too: they stay as they are.
void UIEntranceArea::UpdateButton(const std::string& id) {
    auto infos = ControlCenterModel::GetEntranceInfo(id);
    // With uids 1, 2 and 3, where only 2 is not to be shown: 3 gets its button, 2 loses its own,
    // and 1 isn't looked at.
    for (const auto& info : infos | std::views::reverse) {
        // An update reaches all areas, so the id is often one of another area. RemoveEntrance then
        // finds no such uid and does nothing.
        if (info.cfg->Area != _areaId || !info.funcIsShow() || !ControlCenterModel::ContainMapMode(info.cfg->MapMode)) {
            return RemoveEntrance(info.uid);
        }
        CreateEntrance(info);
    }
}

void UIEntranceArea::CreateEntrance(const ControlCenterModel::EntranceInfo& info) {
    // Entries whose node is gone must go first, or their uid would count as present below and the
    // button would never come back.
    std::erase_if(_entrances, [](const UIEntranceEntity& entity) { return !entity.rt; });
    // Makes it harmless to ask again for an entrance that already has its button.
    if (std::ranges::count(_entrances, info.uid, &UIEntranceEntity::uid)) return;
    if (!ControlCenterModel::Instance().CanCreateButton(info.t)) return;
    // A feature whose button fails is logged and passed over, so that the remaining entrances
    // still get theirs.
    try {
        Ref<Node> button = info.funcCreate(*_scroll->Content);
        if (!button) return;
        _entrances.push_back({info.t, info.uid, button, info.cfg});
        for (const EntranceBadge& badge : Registered<EntranceBadge>::All()) {
            // A badge with its own IsLit is asked right away; the others wait for the next
            // OnRedUpdate.
            if (badge.Entrance == info.t && badge.IsLit) SetRed(info.t, badge.IsLit());
        }
    } catch (const std::exception& error) {
        Ferrunkit::DebugUtil::LogError("Create entrance button [{0}] failed, exception:\n{1}", info.t, error.what());
    }
}

void UIEntranceArea::RemoveEntrance(int uid) {
    auto entity = std::ranges::find(_entrances, uid, &UIEntranceEntity::uid);
    if (entity == _entrances.end()) return;
    if (entity->rt) entity->rt->Destroy();
    // Before the erase below, which ends the life of the entry that the id is read from.
    _reds.erase(entity->t);
    _entrances.erase(entity);
    if (_entrances.empty()) _scroll->Content->DestroyChildren();
}

std::vector<Ref<Node>> UIEntranceArea::GetEntrances(const std::string& id) const {
    std::vector<Ref<Node>> buttons;
    for (const UIEntranceEntity& entity : _entrances) {
        if (entity.t == id && entity.rt) buttons.push_back(entity.rt);
    }
    return buttons;
}

std::vector<Ref<Node>> UIEntranceArea::ShownButtons() const {
    std::vector<Ref<Node>> buttons;
    for (const UIEntranceEntity& entity : _entrances) {
        // Unlike GetEntrances, this leaves out buttons that exist but are switched off, so the
        // count is of what the player can see.
        if (entity.rt && entity.rt->IsOn()) buttons.push_back(entity.rt);
    }
    return buttons;
}

// --- Their order ----------------------------------------------------------------------------------------------------

void UIEntranceArea::SortButtons() { SortPos(SortUIEntranceEntities()); }

std::vector<UIEntranceEntity> UIEntranceArea::SortUIEntranceEntities() const {
    auto sorted = _entrances;
    // Stable, so equal orders keep the sequence in which the buttons were made: 5, 9, 5 becomes 9,
    // then the first 5, then the second.
    std::ranges::stable_sort(sorted, std::greater(), [](auto& entity) { return entity.cfg->CurrentOrder; });
    return sorted;
}

void UIEntranceArea::SortPos(const std::vector<UIEntranceEntity>& entities) {
    size_t place = 0;
    for (const UIEntranceEntity& entity : entities) {
        // A button that is lent out has another parent and is passed over without using up a
        // place: of three with the middle one lent, the others get 0 and 1.
        if (entity.rt && entity.rt->Parent() == _scroll->Content) entity.rt->SetIndex(place++);
    }
}

void UIEntranceArea::SetRed(const std::string& id, bool isLit) {
    if (isLit) {
        _reds.insert(id);
    } else {
        _reds.erase(id);
    }
}

// --- Arrows ---------------------------------------------------------------------------------------------------------

void UIEntranceArea::UpdateArrows() {
    constexpr int buttonsThatFit = 4;
    constexpr float nearly = 0.001f;
    bool isRedAbove = false, isRedBelow = false;
    const Node& view = _scroll->Window();
    // Places are measured within the visible window, so a lit entrance counts as above or below
    // only when its origin lies past that edge.
    for (const UIEntranceEntity& entity : _entrances) {
        if (!entity.rt || !_reds.contains(entity.t)) continue;
        float y = entity.rt->PlacementIn(view).Origin.Y;
        isRedAbove |= y > view.Area().Top();
        isRedBelow |= y < view.Area().Y;
    }
    // Position runs from 1 at the top to 0 at the bottom. With five buttons at the very top, 1 is
    // not below 0.999, so there is no upper arrow, while the lower one shows.
    bool scrolls = GetUIEntranceCount() > buttonsThatFit && _scroll->Hidden().Y > 0;  // a tall screen holds more
    ShowArrow("ButtonGroup/Up", scrolls && _scroll->Position().Y < 1 - nearly, isRedAbove);
    ShowArrow("ButtonGroup/Down", scrolls && _scroll->Position().Y > nearly, isRedBelow);
}

void UIEntranceArea::ShowArrow(std::string_view path, bool isShown, bool hidesRed) {
    Ref<Node> arrow = Host().Find(path);
    arrow->SetActive(isShown);
    arrow->Find("Reminder")->SetActive(isShown && hidesRed);
}

// --- What it hears --------------------------------------------------------------------------------------------------

void UIEntranceArea::OnEntranceUpdate(const BaseEvent& event) {
    for (const std::string& id : event.Get<UIEntranceUpdate>().types) UpdateButton(id);
    // Once, after all ids, as one update can bring several buttons.
    SortButtons();
}

void UIEntranceArea::OnChildGroupRedUpdate(const BaseEvent& event) {
    const EntranceBadge* badge = Registered<EntranceBadge>::Find(event.Get<std::string>(0));
    if (!badge) return;
    // Only the area that has the button goes on; the rest leave here.
    auto entity = std::ranges::find(_entrances, badge->Entrance, &UIEntranceEntity::t);
    if (entity == _entrances.end()) return;
    bool isLit = badge->IsLit ? badge->IsLit() : event.Get<bool>(1);
    // With an Order of 10 and a SpecialOrder of 100, lighting the point lifts the entrance to 100,
    // and putting it out brings it back to 10.
    entity->cfg->CurrentOrder = isLit ? entity->cfg->SpecialOrder : entity->cfg->Order;
    SetRed(entity->t, isLit);
    // Can add and erase entries, so the entry found above must not be used after it.
    UpdateButtons();
    UpdateArrows();
}

// The button that others are folded behind takes the place of the highest of them.
void UIEntranceArea::OnRefreshMergeEntranceState(const BaseEvent& event) {
    for (const EntranceFold& fold : EntranceFolds) {
        // Searched anew for each fold, because UpdateButtons can change the list in between.
        auto button = std::ranges::find(_entrances, fold.Entrance, &UIEntranceEntity::t);
        if (fold.Area != event.Get<int>(0) || button == _entrances.end()) continue;
        button->cfg->CurrentOrder = event.Get<int>(1);
        UpdateButtons();
    }
}

void UIEntranceArea::OnSpecialOfferDestroy(const BaseEvent& event) {
    auto entity = std::ranges::find(_entrances, event.Get<int>(1), &UIEntranceEntity::uid);
    // Both the uid and the kind have to match before a button is taken away.
    if (entity == _entrances.end() || entity->t != event.Datas[0].ToText()) return;
    RemoveEntrance(entity->uid);
    SortButtons();
}
