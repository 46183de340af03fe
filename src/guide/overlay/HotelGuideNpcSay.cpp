#include "guide/overlay/HotelGuideNpcSay.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace {

struct Speaker {
    int Character;
    const char* Figure;
    const char* Look = "";
    const char* OwnAnimation = nullptr;  // whatever the line asks for
};
constexpr Speaker Speakers[] = {
    {0, "Tom_UI_SkeletonData"},
    {1, "Coco_UI_SkeletonData"},
    {2, "Hank_UI_SkeletonData", "waistcoat+grey+beard+flatcap", "guide_normal"},
    {92, "pumpkin_man_UI_SkeletonData", "waistcoat+pumpkincap"},
};

}  // namespace

void HotelGuideNpcSay::NpcSayNew(const GuideLine& line) {
    Show();
    SetTerm(*Host().Get<Label>("TextGroup/Text"), line.Key);
    SetTerm(*Host().Get<Label>("TextGroup/ContinueText"),
            line.AsksForTarget ? "UI_button_circle_continue" : "UI_button_tap_continue");
    Host().SetLocalPosition(line.Position);
    Host().SetLocalScale({line.Scale, line.Scale, 1});
    ShowSpeaker(line);
}

void HotelGuideNpcSay::ShowSpeaker(const GuideLine& line) {
    auto left = Host().Find("characterGroup/characterImage1"), right = Host().Find("characterGroup/characterImage2");
    left->SetActive(line.LeftOrRight == 0 || line.LeftOrRight == 2);
    right->SetActive(line.LeftOrRight == 1);
    if (!left->IsOn() && !right->IsOn()) return;

    auto speaker = std::ranges::find(Speakers, line.Character, &Speaker::Character);
    bool isKnown = speaker != std::end(Speakers);
    FigurePtr figure =
        isKnown ? Content::Instance().FindFigure(std::string("DialogueCharacter/") + speaker->Figure) : nullptr;
    if (!figure) return Ferrunkit::DebugUtil::LogError("a guide has no figure for its speaker {0}", line.Character);

    FigureGraphic& head = *(left->IsOn() ? left : right)->Get<FigureGraphic>();
    if (head.Figure() != figure) head.SetFigure(figure, speaker->Look);
    bool isPlain = line.AnimaName.empty() || line.AnimaName == "Happy_Loop_guide";
    head.Mix = 0;
    head.Play(speaker->OwnAnimation ? speaker->OwnAnimation : isPlain ? "normal_guide" : line.AnimaName, true);
}

// Of the places beside all that is taken it chooses the one that covers least, and then the nearest.
void HotelGuideNpcSay::KeepClearOf(std::span<const Rect> taken) {
    constexpr float Gap = 24, HeadRoom = 40;  // the speaker is taller than the speech
    const Vec2 half = Host().Size() * (Host().LocalScale().X / 2);
    const Vec2 room = Host().Parent()->Size() / 2 - half;
    auto within = [&](Vec2 at) {
        return Vec2(std::clamp(at.X, -room.X, room.X), std::clamp(at.Y, -room.Y, room.Y - HeadRoom));
    };
    const Vec2 wanted = within(Host().LocalPosition().Flat());  // the window may have become smaller since
    auto rank = [&](Vec2 at) {
        float covered = 0;
        for (const Rect& area : taken) {
            float width = std::min(at.X + half.X, area.Right()) - std::max(at.X - half.X, area.X) + Gap / 2;
            float height = std::min(at.Y + half.Y, area.Top()) - std::max(at.Y - half.Y, area.Y) + Gap / 2;
            covered += std::max(width, 0.f) * std::max(height, 0.f);
        }
        return std::pair(covered, (at - wanted).Length());
    };

    std::vector<float> columns{wanted.X}, rows{wanted.Y};
    for (const Rect& area : taken) {
        columns.insert(columns.end(), {area.X - half.X - Gap, area.Right() + half.X + Gap});
        rows.insert(rows.end(), {area.Y - half.Y - Gap, area.Top() + half.Y + Gap});
    }
    Vec2 best = wanted;
    for (float x : columns) {
        for (float y : rows) best = std::min(best, within({x, y}), [&](Vec2 a, Vec2 b) { return rank(a) < rank(b); });
    }
    Host().SetLocalPosition(best);
}

void HotelGuideNpcSay::Show() {
    _hiding.Kill();
    Host().SetActive(true);
    GetComponent<Animator>()->Play("GuideNpc_appear");
}

void HotelGuideNpcSay::Hide() {
    _hiding.Kill();
    Host().SetActive(false);
}

void HotelGuideNpcSay::HideAnim() {
    constexpr float Seconds = 0.3f;
    if (!Host().IsOn() || _hiding.Running()) return;
    GetComponent<Animator>()->Play("GuideNpc_disappear");
    _hiding = Tween::Call(Seconds, {this, [this] { Host().SetActive(false); }}, true);
}

void HotelGuideTip::Show() {
    _hiding.Kill();
    Host().SetActive(true);
    GetComponent<Animator>()->Play("GuideMask_BottomGroup_appear");
}

void HotelGuideTip::KeepClearOf(const Rect& hole) {
    Rect sign = Host().Area();
    Vec2 at = Host().LocalPosition().Flat();
    float away = std::abs(at.X + sign.Center().X), top = at.Y + sign.Top();
    bool isInHole = hole.Right() > away - sign.Width / 2 && hole.Y < top;
    Host().SetLocalPosition(Vec2((isInHole ? -away : away) - sign.Center().X, at.Y));
}

void HotelGuideTip::Hide(bool immediately) {
    constexpr float Seconds = 1;
    if (immediately) return Host().SetActive(false);
    if (!Host().IsOn() || _hiding.Running()) return;
    GetComponent<Animator>()->Play("GuideMask_BottomGroup_disappear");
    _hiding = Tween::Call(Seconds, {this, [this] { Host().SetActive(false); }});
}
