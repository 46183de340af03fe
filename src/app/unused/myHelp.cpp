/*
 * Separate small helpers that copy and turn nodes, measure angles between points, cut up text and
 * handle files. GetAngleY and GetAngle share DegreesOfSlope and shift its result by the signs of
 * the differences. CreateFile ends its line with a break that ReadTxt takes out again.
 */
#include "app/unused/myHelp.h"

#include <cmath>
#include <filesystem>
#include <numbers>

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"

namespace myHelp {

using Ferrunkit::DebugUtil;

constexpr float HalfTurn = std::numbers::pi_v<float>;

Node& CloneAndSetParent(const Node& original, Node& parent, Vec3 position, const Quat& turn, Vec3 scale) {
    Node& copy = original.CopyTo(parent);
    copy.SetTurn(turn);
    copy.SetLocalScale(scale);
    copy.SetLocalPosition(position);
    return copy;
}

Ref<Node> CloneAndSetParent(Ref<Node> original, Ref<Node> parent) {
    if (original && parent) return original->CopyTo(*parent);
    DebugUtil::LogError(original ? "parent为空" : "CloneTarget为空");
    return nullptr;
}

void ClearChildsImmediate(Node& node) {
    for (auto& child : node.Children()) child->DestroyNow();
}

void AmendBuildingRotation(Node& node) {
    Vec3 angles = node.LocalTurn().ToEuler();
    // A tie goes to the lower quarter: 135 gives ceil(1) * 90 = 90, while 136 gives ceil(1.01) *
    // 90 = 180.
    angles.Y = std::ceil((angles.Y - 45) / 90) * 90;
    node.SetLocalTurn(Quat::Euler(angles));
}

float angleAB(Vec3 from, Vec3 to) {
    float angle = std::acos((to - from).Normalized().Z);
    // acos covers just 0 to pi, so a way toward lower x is measured round the other side: straight
    // to -x gives 2 pi - pi/2 = 3 pi/2.
    return to.X < from.X ? 2 * HalfTurn - angle : angle;
}

static float DegreesOfSlope(float rise, float run) { return std::atan(rise / run) * 180 / HalfTurn; }

float GetAngleY(Vec3 from, Vec3 to) {
    Vec3 way = to - from;
    if (way.Z == 0) return 90;
    // Opposite ways have the same slope, so half a turn sets this one right: x 1 and z -1 give -45
    // + 180 = 135.
    if (way.Z < 0) return DegreesOfSlope(way.X, way.Z) + 180;
    return DegreesOfSlope(way.X, way.Z) + (way.X > 0 ? 0.f : 360.f);
}

float GetAngle(Vec3 from, Vec3 to) {
    Vec3 way = to - from;
    if (way.X == 0) return way.Z >= 0 ? 0 : 180;
    return DegreesOfSlope(way.Z, way.X) + (way.X > 0 ? 0.f : 180.f);
}

std::string SplitString(std::string_view text, size_t piece) {
    // Each pass cuts off one piece with its mark: for piece 1, "a_b_c" becomes "b_c", which then
    // yields "b".
    for (; piece > 0; --piece) {
        size_t mark = text.find('_');
        if (mark == text.npos) throw std::out_of_range("the text has too few pieces");
        text.remove_prefix(mark + 1);
    }
    return std::string(text.substr(0, text.find('_')));
}

void DelectDir(Folder folder, const std::string& path) {
    std::error_code missing;
    // With the error code, a folder that can't be opened gives an empty loop, not an exception.
    for (const auto& entry : std::filesystem::directory_iterator(Files::Path(folder, path), missing)) {
        std::string name = path + "/" + entry.path().filename().string();
        if (Files::Remove(folder, name) != FileResult::Done) DebugUtil::LogError("can't delete {0}", name);
    }
}

FileResult CreateFile(Folder folder, const std::string& path, const std::string& name, const std::string& line) {
    std::string file = path + "/" + LowerCase(name);
    DebugUtil::Log("Version path={0}", file);
    return Files::Write(folder, file, line + "\n");
}

std::string ReadTxt(Folder folder, const std::string& name) {
    std::string text;
    Files::Read(folder, name, text);
    std::erase_if(text, [](char letter) { return letter == '\n' || letter == '\r'; });
    return text;
}

}  // namespace myHelp
