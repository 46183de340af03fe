/*
 * Lists the icons of the given furniture styles in a window that takes home's place for a while.
 * Show passes the ids and the callback as arguments 0 and 1; OnOpenWindow makes a cell for each
 * style it finds and sends home's buttons out, and OnCloseWindow runs the callback and then calls
 * them back.
 */
#include "meta/home/UIDeliveryPanelController.h"

#include <cstdlib>

#include "engine/content/Template.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIDeliveryPanelController)

static constexpr const char *StyleList = "Root/MiddleGroup/Scroll View", *ScrollLeft = "Root/MiddleGroup/ButtonLeft",
                            *ScrollRight = "Root/MiddleGroup/ButtonRight";

void UIDeliveryPanelController::Show(std::vector<std::string> styleIds, Action onClose) {
    UIManager::Instance().OpenWindow(UINameConst::UIDeliveryPanel, {std::move(styleIds), std::move(onClose)});
}

void UIDeliveryPanelController::PrivateAwake() {
    for (const char* path : {"Root/UI_PopBoard_bg/close", "Root/ButtonGroup/CollectButton"}) {
        BindClick(path, {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
    }
    BindClick(ScrollLeft, {this, [this](Node&) { Scroll(-1); }});
    BindClick(ScrollRight, {this, [this](Node&) { Scroll(1); }});
}

// None for one that the room lacks.
static Ref<RoomItem> FindStyle(const std::string& id) {
    // The leading number of the id is the place, as atoll stops at the underscore: "300101_2"
    // gives 300101. The whole id then picks the item there.
    Ref<RoomNode> place = Gameplay::RoomManager::Instance().CurrentInOrStrorageRoom()->FindNode(std::atoll(id.c_str()));
    return place ? place->GetItem(id) : nullptr;
}

void UIDeliveryPanelController::OnOpenWindow(const Args& args) {
    constexpr size_t cellsSeen = 3;
    _onClose = args.Get<Action>(1);
    Node& content = *GetItem<ScrollRect>(StyleList)->Content;
    content.DestroyChildren();
    size_t count = 0;
    for (const std::string& id : args.Get<std::vector<std::string>>(0)) {
        Ref<RoomItem> style = FindStyle(id);
        if (!style) continue;
        UIRoot::LoadTemplet("Home/UIDeliveryCell")->MakeIn(content).Get<Image>("Root/Icon")->SetSprite(style->Icon());
        ++count;
    }
    // Only cells that were made count: five ids of which two are unknown leave three, and the
    // arrows stay hidden.
    for (const char* path : {ScrollLeft, ScrollRight}) FindObj(path)->SetActive(count > cellsSeen);
    UIMainGroupController::HideOtherUIForPopPanel();
    UIManager::Instance().CloseWindow(UINameConst::UITipBox, true);
    CommonUtils::TweenOpen(FindObj("Root"));
}

void UIDeliveryPanelController::OnCloseWindow(bool) {
    // The field is emptied before the call, so a callback that opens this window again doesn't
    // lose its new one.
    std::exchange(_onClose, nullptr)();
    UIMainGroupController::TryAnimShow(this);
}

void UIDeliveryPanelController::Scroll(float direction) {
    ScrollRect& list = *GetItem<ScrollRect>(StyleList);
    // A press moves by one window's width as a share of the hidden width: 300 seen and 600 hidden
    // give 0.5. The clamp stops it at either end.
    list.SetPosition({Clamp01(list.Position().X + direction * list.Window().Size().X / list.Hidden().X), 0});
}
