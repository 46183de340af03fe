/*
 * Turns a list of items and counts into cells, shows them as chest contents, then sends them
 * flying and closes. OnOpenWindow builds _cells, Spill stores in each cell the node that shows it,
 * and Collect flies those nodes off and schedules the close. Spill has to run before Collect,
 * since Fly reads the node of each cell. _endAction outlives the visible part: OnCloseWindow hands
 * it on one frame after the close.
 */
#include "meta/levelend/ListGiftBagController.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/nodes/TimeTools.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(ListGiftBagController)

static bool IsFragments(int itemId) { return HotelItemModel::GetItemTypeById(itemId) == eBoosterType::ItemFragments; }

// Decides twice over: Spill builds these cells without a count, and ShowTitle gives a list made up
// only of them a title of its own.
static bool IsPortraitOrFrame(int itemId) {
    eBoosterType kind = HotelItemModel::GetItemTypeById(itemId);
    return kind == eBoosterType::Portrait || kind == eBoosterType::PortraitFrame;
}

// In Fly this picks both the time that is passed for the flight and what happens on landing.
static bool HasOwnCounter(int itemId) {
    using enum eBoosterType;
    constexpr eBoosterType kinds[] = {Diamond, Coin, AutoConvertCoin, Energy, EnergyInfinite, EnergyUpperLimit};
    return std::ranges::count(kinds, HotelItemModel::GetItemTypeById(itemId)) > 0;
}

Ref<ListGiftBagController> ListGiftBagController::Open(const std::vector<int>& items, const std::vector<int>& counts,
                                                       ChestType chest, Action onEnd, const std::string& title) {
    // The order matters, as OnOpenWindow reads by position: items 0, counts 1, chest 2, end action
    // 3, title 4.
    return UIManager::Instance().OpenWindow<ListGiftBagController>(
        UINameConst::ListGiftBagWindow, UIWindowType::PopupTip, {items, counts, chest, std::move(onEnd), title});
}

// The exchange stores the new end action at once, so _endAction already holds it if the early
// return closes the window for a short argument list or an empty list of items.
void ListGiftBagController::OnOpenWindow(const Args& args) {
    // Whoever opened it before is still told of its end.
    Hold earlier(
        [end = std::exchange(_endAction, args.Get<Action>(3))] { Guarded("the end of a list of rewards", end); });
    if (args.Size() < 3) Ferrunkit::DebugUtil::LogError("objs.Length < 3 is {0}", args.Size());
    auto items = args.Get<std::vector<int>>(0), counts = args.Get<std::vector<int>>(1);
    if (args.Size() < 3 || items.empty()) return CloseWindowWithinUIMgr(true);

    _title = args.Get<std::string>(4);
    _cells.clear();
    // Stops at the shorter list: with three items and two counts the third item gets no cell.
    for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) {
        // Only fragments are merged. Counts 2 and 3 of the same fragments make one cell of 5,
        // while the same two counts of another item stay two cells.
        auto same = std::ranges::find(_cells, items[i], [](const Cell& cell) { return cell.Item.Id; });
        if (same != _cells.end() && IsFragments(items[i])) {
            same->Item.Count += counts[i];
        } else {
            _cells.push_back({{items[i], counts[i]}});
        }
    }
    // A close that Collect has scheduled may still be pending, and would shut the window that has
    // just been opened again. The fade is killed for a like reason: it would go on changing the
    // tint that is reset below.
    _closing.Kill();
    Tween::KillAll(*GetComponent<Graphic>());
    GetComponent<Graphic>()->Tint = NamedColor("shade");
    // Collect has switched these off if the window was shown before.
    for (auto hint : {"TapToOpen", "TapToOpenBG"}) FindObj(hint)->SetActive(true);
    DropChest(args.Get<ChestType>(2));
}

// The exchange empties _endAction, so one action is passed on once, however often the window
// closes.
void ListGiftBagController::OnCloseWindow(bool) {
    // In the next frame: it may open this window again.
    if (_endAction) Tween::Call(0, std::exchange(_endAction, nullptr));
}

// OnOpenWindow leaves one cell for each fragments id, with the summed count, so
// ProcessFragmentsComposite runs once for each such id. With fragments in the list _canClose stays
// false until WaitForFragments ends; without them it is true at once.
void ListGiftBagController::Spill(Node& group) {
    bool hasFragments = false;
    for (auto& [item, shown] : _cells) {
        shown = IsPortraitOrFrame(item.Id) ? ChestItemController::CreatePortrait(item.Id, group).Host()
                                           : ChestItemController::Create(item.Id, item.Count, group).Host();
        if (!IsFragments(item.Id)) continue;
        hasFragments = true;
        HotelItemModel::Instance().ProcessFragmentsComposite(item.Id);
    }
    ShowTitle();
    _canClose = !hasFragments;
    if (hasFragments) StartRoutine(WaitForFragments());
}

// Without a title, a portrait and a frame together show the default text, but a portrait next to
// coins hides the whole group.
void ListGiftBagController::ShowTitle() {
    bool allPortraits = std::ranges::all_of(_cells, [](const Cell& cell) { return IsPortraitOrFrame(cell.Item.Id); });
    FindObj("TitleGroup")->SetActive(!_title.empty() || allPortraits);
    GetItem<Label>("TitleGroup/TapToOpen")->SetText(_title.empty() ? Localized("UI_portrait_new_desc") : _title);
}

// Waits until no cell reports AnimationIn, or until the limit of 6 is reached. _canClose turns
// true either way, so an animation that never ends cannot hold it back.
Routine ListGiftBagController::WaitForFragments() {
    constexpr float longest = 6;
    auto appears = [](const Cell& cell) { return cell.Shown->Get<ChestItemController>()->AnimationIn(); };
    co_await Common::WaitUntilOrTimeout([this, appears] { return std::ranges::none_of(_cells, appears); }, longest);
    _canClose = true;
}

void ListGiftBagController::Collect() {
    constexpr float fadeSeconds = 0.2f, closeAfter = 1;
    for (const Cell& cell : _cells) Fly(cell);
    for (auto hint : {"TapToOpen", "TapToOpenBG", "TitleGroup"}) FindObj(hint)->SetActive(false);
    GetComponent<Animator>()->Play("close");
    Tween::Fade(*GetComponent<Graphic>(), 0, fadeSeconds);
    // The delay of 1 is longer than the fade of 0.2 and than both times that Fly passes, 0.6 and
    // 0.85. The tween is kept in _closing so that OnOpenWindow can cancel it.
    _closing = Tween::Call(closeAfter, {this, [this] { CloseWindowWithinUIMgr(true); }});
}

void ListGiftBagController::Fly(const Cell& cell) {
    constexpr float toCounter = 0.6f, elsewhere = 0.85f;
    int id = cell.Item.Id;
    ItemData flown = cell.Item;
    // Fragments fly as what they were put together into, with the id and count read from the
    // cell's controller.
    if (IsFragments(id)) {
        auto fragments = cell.Shown->Get<ChestItemController>();
        flown = {fragments->GetItemIdComposited(), fragments->GetItemCountComposited()};
    }
    Action land = [id] { AnnounceItem(id); };
    if (HasOwnCounter(id)) land = [id] { HotelUtils::SendItemChangeEventOnFlyEnd(id); };
    cell.Shown->SetActive(false);
    EffectManager::Instance().FlyRewards(flown.Id, flown.Count, cell.Shown->Position().Flat(), {},
                                         HasOwnCounter(id) ? toCounter : elsewhere, land);
}
