#include "events/coloring/unused/PickerController.h"

#include "engine/core/Log.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"

namespace ColorSubMoudle {

// --- An entry -------------------------------------------------------------------------------------------------------

void ColorPickerItem::OnStart() { GetComponent<Button>()->Clicked.Add({this, &ColorPickerItem::onClick}); }

void ColorPickerItem::setItemColor(const Color& color) { GetComponent<Image>()->Tint = color; }

void ColorPickerItem::setText(std::string text) { Host().Get<Label>("Text")->SetText(std::move(text)); }

void ColorPickerItem::setSelect(bool select) {
    constexpr float SelectedScale = 1.3f, Seconds = 0.1f;
    selected = select;
    Tween::KillAll(Host());
    Tween::Scale(Host(), select ? SelectedScale : 1, Seconds);
}

bool ColorPickerItem::IsBright(const Color& color) {
    return 0.3f * color.R + 0.6f * color.G + 0.1f * color.B >= 160.f / 255;
}

// --- The palette ----------------------------------------------------------------------------------------------------

void PickerController::InitPickerController(const std::vector<Color>& colorList, Delegate<void(int)> onColorClick) {
    _onColorClick = std::move(onColorClick);
    for (int position = 0; const Color& color : colorList) {
        ColorPickerItem& item = BasePickItem->CopyTo(*BasePickItem->Parent()).Add<ColorPickerItem>();
        item.Host().SetActive(true);
        item.setItemColor(color);
        item.setPosition(position++);
        item.setText(std::to_string(position));
        item.setCallBack({this, &PickerController::onClick});
        items.push_back(item);
    }
}

void PickerController::onClick(int position) {
    _onColorClick(position);
    setSelect(position);
}

void PickerController::setSelect(int position) {
    constexpr float EntriesAScroll = 5;
    if (size_t(position) >= items.size()) return Log::Error("the palette has no colour " + std::to_string(position));
    items[_lastPosition]->setSelect(false);
    _lastPosition = size_t(position);
    ColorPickerItem& item = *items[_lastPosition];
    item.setSelect(true);
    if (position == 0) return setScroll(0, 0);
    if (IsInView(item)) return;
    float towards = item.Host().Position().X > 0 ? 1.f : -1.f;
    setScroll(GetComponent<ScrollRect>()->Position().X + towards * EntriesAScroll / float(items.size()), 0);
}

void PickerController::setScroll(float x, float y) { GetComponent<ScrollRect>()->SetPosition({x, y}); }

bool PickerController::IsInView(const ColorPickerItem& item) const {
    const Node& canvas = Host().GetAbove<Canvas>()->Host();
    return std::abs(canvas.ToLocal(item.Host().Position()).X) <= (canvas.Size().X - item.Host().Size().X) / 2;
}

}  // namespace ColorSubMoudle
