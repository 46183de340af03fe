/*
 * Opens tips through UIManager, fills them, places them by a node and closes them again. Each
 * showing begins with StartAnew, which ends what an earlier use of the window left running. Then
 * texts and cells are set and the layout is rebuilt, and only after that is it settled where the
 * bubble stands, because its size depends on its content. A tip closes itself on a press seen in
 * TakesHit, after a time, or when its node goes. Text tips close on any press unless
 * ShowTipWithDuration opened them; item and reward tips stay open for presses on their bubble.
 */
#include "meta/present/tips/TipBox.h"

#include "app/util/StringExtension.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

// --- What all tips do -----------------------------------------------------------------------------------------------

bool TipBox::TakesHit(Vec2 screen) {
    bool isInside = _bubble && _bubble->Area().Contains(CommonUtils::ScreenToCanvasPos(*_bubble, screen));
    bool closes = _closesBy == ClosesBy::AnyPress || (_closesBy == ClosesBy::PressOutside && !isInside);
    // The exchange comes last, so the flag is set only by a press that really closes the tip.
    // Further hit tests then start no second close. A pointer that merely hovers changes nothing.
    if (closes && Input::Instance().PrimaryDown() && !std::exchange(_startRemove, true)) CloseAfter();
    return isInside;
}

void TipBox::StartAnew(const Ref<Node>& beside) {
    // The window may still be open from an earlier call. Its old timer and its watch over the old
    // node would otherwise close the new tip.
    StopRoutines();
    // Without this, a tip that was already closing would ignore every later press.
    _startRemove = false;
    if (beside) StartRoutine(CloseWith(beside));
}

// Another may stand in a hidden one's place, such as a button's grey twin: then it goes with what is around them.
Routine TipBox::CloseWith(Ref<Node> node) {
    // Climbs up to the window and moves the watch to the parent of the topmost node that is
    // switched off. For a hidden button in a visible panel that is the panel; watching the button
    // itself would close the tip at once.
    for (Ref<Node> at = node; at && !at->Get<UIWindow>(); at = at->Parent()) {
        if (!at->IsOn()) node = at->Parent();
    }
    // Waits until the node is gone or inactive, which also happens when something above it is
    // switched off.
    co_await Until([node] { return !node || !node->IsActive(); });
    CloseWindowWithinUIMgr(true);
}

void TipBox::CloseAfter(float seconds) { StartRoutine(Close(seconds)); }

Routine TipBox::Close(float seconds) {
    if (seconds > 0) co_await Seconds(seconds);
    // Even with 0 seconds the tip lives to the end of the frame. Until then StartAnew can still
    // call the closing off.
    co_await EndOfFrame();
    CloseWindowWithinUIMgr(true);
}

// Gives the label the room that the text needs.
void TipBox::SetText(Label& label, const std::string& text, float widest) {
    SetTerm(label, text);
    // The first measure is without a limit. Only a text wider than the limit is measured again,
    // for the height it has when wrapped.
    Vec2 size = label.SizeFor(label.Text());
    if (size.X > widest) size = label.SizeFor(label.Text(), widest);
    // Rounded up, so that a fraction of a unit can't force another line. With a limit of 360, a
    // width of 120.3 becomes 121 and one of 500 becomes 360.
    label.Host().GetOrAdd<LayoutElement>().Preferred = {std::ceil(std::min(size.X, widest)), std::ceil(size.Y)};
}

// --- A text ---------------------------------------------------------------------------------------------------------

static constexpr float WidestText = 360;
static const char* const s_plain = "TarvikUI/TipBox/TipBox";
static const char* const s_top = "TarvikUI/TipBox/TipBoxTop";
static const char* const s_left = "TarvikUI/TipBox/TipBoxLeft";
static const char* const s_right = "TarvikUI/TipBox/TipBoxRight";
// One class serves four layouts, so each of them needs the nodes that PrivateAwake looks up. A
// bubble above or below its node also needs a child named Arrow.
WINDOW_CLASS_AT(TipBoxController, s_plain)
WINDOW_CLASS_AT(TipBoxController, s_top)
WINDOW_CLASS_AT(TipBoxController, s_left)
WINDOW_CLASS_AT(TipBoxController, s_right)

void TipBoxController::PrivateAwake() {
    _back = FindObj("Input");
    _bubble = FindObj("Input/Image");
    _text = GetItem<Label>("Input/Image/Text");
}

Ref<TipBoxController> TipBoxController::Open(const char* path, const std::string& msg, const Ref<Node>& node,
                                             int offsetX, int offsetY) {
    // The path alone decides which side the bubble and its arrow are on. The result is null when
    // no window opens, and callers test for that.
    auto tip = UIManager::Instance().OpenWindow<TipBoxController>(path, UIWindowType::PopupTip);
    if (tip) tip->ShowTipMsg(msg, node, offsetX, offsetY);
    return tip;
}

// A bubble above or below its node slides sideways until it is on the screen. Its arrow stays where it points.
static void SlideIntoView(Node& bubble, const Node& window, Vec3 pointsAt) {
    constexpr float margin = 8, corner = 36;
    // The text has just changed, and the width used below is right only after a rebuild.
    Layout::Rebuild(bubble);
    // The area is measured from the bubble's own origin. If its middle is off to one side, the
    // bubble hangs left or right of the node and isn't slid.
    bool isBeside = std::abs(bubble.Area().Center().X) > 1;
    if (isBeside) return;
    float half = bubble.Size().X / 2, x = window.ToLocal(pointsAt).X - window.Area().Center().X;
    // In a window 720 wide, a bubble of 300 that points 250 right of the middle sticks out by 250
    // + 150 + 8 - 360 = 48. The slide ends at 150 - 36 = 114, which keeps the arrow 36 away from
    // the bubble's edge, even if part of the bubble then stays outside.
    float beyond = std::min(std::abs(x) + half + margin - window.Size().X / 2, half - corner);
    float slide = std::copysign(std::max(beyond, 0.f), -x);
    Node& arrow = *bubble.Find("Arrow");
    // Both positions are set outright and not added to, so a window that is used again doesn't
    // drift. The arrow moves against the bubble by the same amount and so stays in place.
    bubble.SetAnchoredPosition({slide, bubble.AnchoredPosition().Y});
    arrow.SetAnchoredPosition({-slide, arrow.AnchoredPosition().Y});
}

void TipBoxController::ShowTipMsg(const std::string& msg, const Ref<Node>& node, int offsetX, int offsetY) {
    StartAnew(node);
    // Set on each showing, because ShowTipWithDuration may have left another value in the same
    // window.
    _closesBy = ClosesBy::AnyPress;
    SetText(*_text, msg, WidestText);
    // Without a node the tip stays where its layout or an earlier call put it.
    if (node) _back->SetPosition(node->ToWorld({float(offsetX), float(offsetY)}));
    SlideIntoView(*_bubble, Host(), _back->Position());
    CommonUtils::TweenOpen(_back);
}

void TipBoxController::ShowTip(const std::string& msg, Ref<Node> node, int offsetX, int offsetY, float duration) {
    auto tip = Open(s_plain, msg, node, offsetX, offsetY);
    if (tip && duration > 0) tip->CloseAfter(duration);
}

void TipBoxController::ShowTipWithDuration(const std::string& msg, Ref<Node> node, float duration, int offsetX,
                                           int offsetY) {
    auto tip = Open(s_plain, msg, node, offsetX, offsetY);
    if (!tip) return;
    // Has to follow Open, which sets AnyPress through ShowTipMsg.
    tip->_closesBy = ClosesBy::Itself;
    // The duration isn't tested here: 0 or less closes the tip at the end of the frame.
    tip->CloseAfter(duration);
}

void TipBoxController::ShowTipTop(const std::string& msg, Ref<Node> node, int offsetX, int offsetY, float duration) {
    auto tip = Open(s_top, msg, node, offsetX, offsetY);
    if (tip && duration > 0) tip->CloseAfter(duration);
}

void TipBoxController::ShowTipLeft(const std::string& msg, Ref<Node> node, int offsetX, int offsetY) {
    Open(s_left, msg, node, offsetX, offsetY);
}

void TipBoxController::ShowTipRight(const std::string& msg, Ref<Node> node, int offsetX, int offsetY) {
    Open(s_right, msg, node, offsetX, offsetY);
}

void TipBoxController::CloseTipLeft() { UIManager::Instance().CloseWindow(s_left); }

// --- Items ----------------------------------------------------------------------------------------------------------

static const char* const s_items = "TarvikUI/TipBox/TipBoxItems";
WINDOW_CLASS_AT(TipBoxItemsController, s_items)

static std::vector<TipBoxItemInfo> ItemsOf(const std::vector<int>& ids, const std::vector<int>& counts) {
    std::vector<TipBoxItemInfo> items;
    // The lists are read in pairs up to the end of the shorter one. A null sprite makes FillItem
    // look the icon up by id.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) items.push_back({nullptr, ids[i], counts[i]});
    return items;
}

static void FillItem(Image& icon, Label& count, const TipBoxItemInfo& item) {
    icon.SetSprite(item.ItemSprite ? item.ItemSprite : HotelItemModel::GetItemSprite(item.ItemId));
    count.SetText(CommonUtils::GetItemText(item.ItemId, item.ItemCount));
}

void TipBoxItemsController::PrivateAwake() {
    _root = FindObj("Root");
    _bubble = FindObj("Root/Image");
    _scroll = FindObj("Root/Image/Scroll View");
    _content = FindObj("Root/Image/Scroll View/Viewport/Content");
    _arrowDown = FindObj("Root/ImageArrow");
    _arrowRight = FindObj("Root/ImageArrowRight");
    _title = GetItem<Label>("Root/Image/TextTitle");
}

void TipBoxItemsController::ShowTip(const std::string& title, const std::vector<int>& ids,
                                    const std::vector<int>& counts, Ref<Node> node, TipBoxItemDir dir, Vec2 offset,
                                    bool needChangeWidth) {
    ShowTip(title, ItemsOf(ids, counts), node, dir, offset, needChangeWidth);
}

void TipBoxItemsController::ShowTip(const std::string& title, const std::vector<TipBoxItemInfo>& items, Ref<Node> node,
                                    TipBoxItemDir dir, Vec2 offset, bool needChangeWidth) {
    // This tip is placed by its node, so without one nothing opens.
    if (!node) return;
    auto tip = UIManager::Instance().OpenWindow<TipBoxItemsController>(s_items, UIWindowType::PopupTip);
    if (!tip) return;
    tip->StartAnew(node);
    tip->Init(title, items, *node, dir, offset, needChangeWidth);
    // Needs the cells and the position from Init. It comes before the opening tween, so that the
    // bubble is measured at the full scale Init has set.
    tip->AutoAdapt();
    CommonUtils::TweenOpen(tip->_root);
}

void TipBoxItemsController::HidTip() { UIManager::Instance().CloseWindow(s_items, true); }

// Three items stand in a row; from the fourth row on they scroll.
static float ScrollHeight(int items) {
    constexpr float first = 90, next = 80, most = 232;
    // The division drops the rest: 3 items give 90, 4 give 90 + 80 = 170, and 10 or more give 232.
    return items > 9 ? most : first + next * float(std::max(items - 1, 0) / 3);
}

void TipBoxItemsController::Init(const std::string& title, const std::vector<TipBoxItemInfo>& items, const Node& node,
                                 TipBoxItemDir dir, Vec2 offset, bool needChangeWidth) {
    _arrowDown->SetActive(dir == TipBoxItemDir::Down);
    _arrowRight->SetActive(dir == TipBoxItemDir::Right);
    _title->SetText(title);
    _title->Host().SetActive(!title.empty());
    _root->SetPosition(node.ToWorld(offset));
    _root->SetLocalScale(1);

    int count = int(items.size());
    LayoutElement& room = _scroll->GetOrAdd<LayoutElement>();
    room.Min.Y = room.Preferred.Y = ScrollHeight(count);
    // One item makes the bubble 150 wide, two make it 300, and three or more 316.
    if (needChangeWidth) {
        float width = count > 2 ? 316 : float(count) * 150;
        _bubble->SetSize({width, _bubble->Size().Y});
        room.Preferred.X = width;
        _arrowDown->SetAnchoredPosition({15, 30});
    }
    // The same bound as in ScrollHeight. The two must change together, or rows would be cut off
    // with no way to reach them.
    _scroll->Get<ScrollRect>()->Vertical = count > 9;

    // Cells of an earlier showing may still be there.
    _content->DestroyChildren();
    auto cell = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/TipBox/TipBoxItem");
    for (auto& item : items) {
        Node& shown = cell->MakeIn(*_content);
        FillItem(*shown.Get<Image>(), *shown.Get<Label>("Text"), item);
        shown.SetActive(true);
    }
    Layout::Rebuild(*_content);
    // The content is set down by half its height, 125 for a height of 250, so the rebuild has to
    // come first.
    _content->SetAnchoredPosition({_content->AnchoredPosition().X, -_content->Size().Y / 2});
}

// What a span must move by, to lie between 0 and the limit.
static float Shift(float from, float to, float limit) { return to > limit ? limit - to : from < 0 ? -from : 0; }

// The bubble alone moves sideways, so that the arrow still points at the node.
void TipBoxItemsController::AutoAdapt() {
    Layout::Rebuild(*_bubble);
    const UIRoot& root = UIRoot::Instance();
    float scale = root.GetCanvasScale();
    // Screen pixels times the scale give canvas units, the same as those of the bubble's area and
    // of the anchored positions changed below.
    Vec2 middle = root.mRootCanvas->WorldToScreen(_bubble->Position().Flat()) * scale;
    Vec2 screen = Screen::Instance().Size() * scale;
    Rect area = _bubble->Area();
    float across = Shift(middle.X + area.X, middle.X + area.Right(), screen.X);
    float up = Shift(middle.Y + area.Y, middle.Y + area.Top(), screen.Y);
    _bubble->SetAnchoredPosition(_bubble->AnchoredPosition() + Vec2(across, 0));
    // Up and down the whole root moves, and the arrow with it, so the bubble and its arrow don't
    // come apart.
    _root->SetAnchoredPosition(_root->AnchoredPosition() + Vec2(0, up));
}

// --- A text with rewards --------------------------------------------------------------------------------------------

static const char* const s_reward = "TarvikUI/TipBox/TipBoxTopReward";
WINDOW_CLASS_AT(TipBoxWithRewardController, s_reward)

void TipBoxWithRewardController::PrivateAwake() {
    _bubble = FindObj("Image");
    _text = GetItem<Label>("Image/Text");
    _items = FindObj("Image/ItemGtoup");
    _itemModel = FindObj("ItemModel");
    // The model lies outside of the item row, so clearing the row in Show leaves it intact for the
    // next copies.
    if (_itemModel) _itemModel->SetActive(false);
}

void TipBoxWithRewardController::ShowTip(const std::string& msg, const std::vector<TipBoxItemInfo>& items,
                                         Ref<Node> node, Vec2 offset, TipBoxArrow arrow, float duration) {
    auto tip = UIManager::Instance().OpenWindow<TipBoxWithRewardController>(s_reward, UIWindowType::PopupTip);
    if (tip) tip->Show(msg, items, node, offset, arrow, duration);
}

void TipBoxWithRewardController::ShowTip(const std::string& msg, const std::vector<int>& ids,
                                         const std::vector<int>& counts, Ref<Node> node, Vec2 offset, TipBoxArrow arrow,
                                         float duration) {
    ShowTip(msg, ItemsOf(ids, counts), node, offset, arrow, duration);
}

void TipBoxWithRewardController::ShowTip(const std::string& msg, const std::string& items, Ref<Node> node, Vec2 offset,
                                         TipBoxArrow arrow, float duration) {
    std::vector<TipBoxItemInfo> read;
    for (size_t from = 0; from < items.size();) {
        // The last entry has no semicolon after it. The search then finds nothing, and the end of
        // the text is taken.
        size_t end = std::min(items.find(';', from), items.size());
        std::string entry = items.substr(from, end - from);
        // Moved on before the test for a comma, or an entry without one would be read forever.
        from = end + 1;
        size_t comma = entry.find(',');
        if (comma == entry.npos) continue;
        std::string count = entry.substr(comma + 1);
        // Only the first two fields count: "101,5,9" gives 5 of item 101.
        read.push_back({nullptr, StringExtension::ToInt(entry.substr(0, comma)),
                        StringExtension::ToInt(count.substr(0, count.find(',')))});
    }
    ShowTip(msg, read, node, offset, arrow, duration);
}

void TipBoxWithRewardController::Show(const std::string& msg, const std::vector<TipBoxItemInfo>& items,
                                      const Ref<Node>& node, Vec2 offset, TipBoxArrow arrow, float duration) {
    StartAnew(node);
    SetText(*_text, msg, WidestText);
    _items->DestroyChildren();
    for (auto& item : items) {
        Node& cell = _itemModel->CopyTo(*_items);
        FillItem(*cell.Get<Image>("Image"), *cell.Get<Label>("Text"), item);
        cell.SetActive(true);
    }
    // An empty row is hidden before the rebuild, so that the bubble is measured without it.
    _items->SetActive(!items.empty());

    // Where the bubble stands for an arrow at this side, in half sizes of the bubble and the node together.
    static const struct {
        TipBoxArrow Side;
        const char* Arrow;
        Vec2 Shift;
    } sides[] = {
        {TipBoxArrow::Top, "Image/ImageArrowTop", {0, -0.5f}},
        {TipBoxArrow::Bottom, "Image/ImageArrowBottom", {0, 0.5f}},
        {TipBoxArrow::Left, "Image/ImageArrowLeft", {0.5f, 0}},
        {TipBoxArrow::Right, "Image/ImageArrowRight", {-0.5f, 0}},
    };
    Layout::Rebuild(*_bubble);
    Vec2 shift;
    for (auto& side : sides) {
        FindObj(side.Arrow)->SetActive(side.Side == arrow);
        // For an arrow at the bottom, a bubble 100 high and a node 40 high give (100 + 40) * 0.5 =
        // 70 upwards. With both origins in the middle, their edges just touch. With no arrow the
        // bubble lies over the node.
        if (side.Side == arrow && node) shift = (_bubble->Size() + node->Size()) * side.Shift;
    }
    if (node) {
        _bubble->SetPosition(node->Position());
        _bubble->SetLocalPosition(_bubble->LocalPosition() + Vec3(shift + offset));
    }
    // The timer comes on top of the other ways to close, so a press beside the bubble can still
    // end it sooner.
    if (duration > 0) CloseAfter(duration);
}
