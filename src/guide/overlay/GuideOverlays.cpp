/*
 * Builds the canvas that carries a guide's mask, tip, speaker, arrow and touch catcher, and keeps
 * its scaling equal to that of the windows. MakeIn makes the canvas under its owner and fills it
 * from templates, leaving the overlays hidden until they are shown one by one. The mask and the
 * touch catcher report to the same callback.
 */
#include "guide/overlay/GuideOverlays.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIRoot.h"

template <class T>
static Ref<T> MakeOverlay(Node& canvas, const std::string& name) {
    Node& node = Content::Instance().FindTemplate("Templets/" + name)->MakeIn(canvas);
    T& overlay = node.Add<T>();
    node.SetActive(false);
    return overlay;
}

GuideOverlays& GuideOverlays::MakeIn(Node& owner, const GuideTouch& onTouch) {
    constexpr int AboveAllWindows = 9000;
    auto made = Node::Make("GuideOverlays", true);
    Canvas& canvas = made->Add<Canvas>();
    canvas.View = UIRoot::Instance().mUICamera;
    canvas.SetOrder(AboveAllWindows);
    made->Add<CanvasScaler>();
    Node& root = owner.Adopt(std::move(made));

    auto& overlays = root.Add<GuideOverlays>();
    // Called by hand once, so that the canvas takes over the windows' scaling before the overlays
    // are made rather than a frame later.
    overlays.OnFrame();
    overlays.Mask = MakeOverlay<HotelGuideMask>(root, "GuideMask");
    overlays.Tip = MakeOverlay<HotelGuideTip>(root, "GuideTip");
    overlays.NpcSay = MakeOverlay<HotelGuideNpcSay>(root, "GuideNpc");
    overlays.Arrow = MakeOverlay<HotelGuideArrow>(root, "GuideArrow");
    overlays.TouchAnywhere = MakeOverlay<HotelGuideTouchAnywhere>(root, "GuideTouchAnywhere");
    overlays.Mask->OnTouchMaskEvent = overlays.TouchAnywhere->OnTouchMaskEvent = onTouch;
    return overlays;
}

float GuideOverlays::NpcScale() { return CommonUtils::IsLE_16_10() ? 0.75f : 1; }

void GuideOverlays::HideStep() {
    Mask->Hide();
    Arrow->Hide();
    NpcSay->Hide();
    TouchAnywhere->Hide();
}

Rect GuideOverlays::FromScreen(Rect pixels) const {
    const Canvas& canvas = *GetComponent<Canvas>();
    // Both corners are converted and then subtracted, so the size is scaled too: at half a unit to
    // the pixel, 200 pixels become 100 units.
    const Vec2 min = canvas.ScreenToLocal(Host(), pixels.Min());
    const Vec2 size = canvas.ScreenToLocal(Host(), pixels.Max()) - min;
    return {min.X, min.Y, size.X, size.Y};
}

// Its units stay those of the windows, whatever shape the screen takes.
void GuideOverlays::OnFrame() {
    CanvasScaler& scaler = *GetComponent<CanvasScaler>();
    float match = UIRoot::Instance().mScaler->Match;
    // The exchange stores the new value and hands back the old one, so the scaler is applied again
    // only on a change.
    if (std::exchange(scaler.Match, match) != match) scaler.Apply();
}
