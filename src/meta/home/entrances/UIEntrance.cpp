/*
 * Sets up the entrance areas of the home screen and finds entrances in them. The registered home
 * listener adds UIEntrance and creates its areas, and later passes on refreshes. The areas are
 * kept here and are also handed to ControlCenterModel, through which the fold buttons reach
 * theirs. UIEntranceUpdate goes by event instead, so its sender needs no hold on the screen.
 */
#include "meta/home/entrances/UIEntrance.h"

#include "meta/home/UIMainGroupController.h"
#include "meta/home/entrances/UIEntranceAreaMerge.h"
#include "player/progress/ControlCenterModel.h"

// How the home screen tells its entrances of itself.
struct EntrancesAtHome {
    // Has to run before Refresh and Update, which use the component without asking whether it is
    // there.
    static void Create(UIMainGroupController& screen) { screen.Entrance()->Add<UIEntrance>().CreateAreas(); }
    static void Refresh(UIMainGroupController& screen) { screen.Entrance()->Get<UIEntrance>()->UpdateState(); }
    static void Update(UIMainGroupController& screen) { screen.Entrance()->Get<UIEntrance>()->UpdateButtons(); }
};
static const Registered<HomeListener> NAMELESS{{.OnCreate = &EntrancesAtHome::Create,
                                                .OnRefresh = &EntrancesAtHome::Refresh,
                                                .OnEntrances = &EntrancesAtHome::Update}};

void UIEntranceUpdate::Dispatch() const { CommonEvent::DispatchEvent(EventEnum::OnEntranceUpdate, *this); }

Ref<UIEntrance> UIEntrance::AtHome() {
    auto screen = UIMainGroupController::Instance();
    return screen ? screen->Entrance()->Get<UIEntrance>() : nullptr;
}

void UIEntrance::CreateAreas() {
    constexpr int foldedArea = 3;
    ControlCenterModel::Areas byNumber;
    for (int number = 1; number <= foldedArea; ++number) {
        Ref<Node> node = Host().Find(Format("Area{0}", number));
        // A screen may lack one of the nodes; that number is then left out of both collections.
        if (!node) continue;
        UIEntranceArea& area = number == foldedArea ? node->Add<UIEntranceAreaMerge>() : node->Add<UIEntranceArea>();
        // Virtual: the folding area adds its own listeners here and moves itself off the screen.
        area.Init(number);
        _areas.push_back(byNumber[number] = area);
    }
    ControlCenterModel::Instance().InitArea(std::move(byNumber));
}

Ref<UIEntranceArea> UIEntrance::GetArea(int area) const {
    // Searched by number, not by index: were Area2 missing, area 3 would be at index 1.
    auto found = std::ranges::find(_areas, area, [](auto& one) { return one->AreaId(); });
    return found == _areas.end() ? nullptr : *found;
}

void UIEntrance::UpdateState() { Host().SetActive(ControlCenterModel::MainUIIsShow(ControlCenterMainUIType::Event)); }

void UIEntrance::UpdateButtons() {
    for (const auto& area : _areas) area->UpdateButtons();
}

Ref<Node> UIEntrance::GetEntrance(const std::string& id) const {
    auto buttons = GetEntrances(id);
    return buttons.empty() ? nullptr : buttons.front();
}

std::vector<Ref<Node>> UIEntrance::GetEntrances(const std::string& id) const {
    auto row = ControlCenterModel::Instance().GetConfigEntrance(id);
    // The entrance's config row names its area. An unknown id, or an area that wasn't created,
    // ends in an empty list.
    auto area = row ? GetArea(row->Area) : nullptr;
    return area ? area->GetEntrances(id) : std::vector<Ref<Node>>();
}
