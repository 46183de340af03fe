#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "app/util/StringUtils.h"
#include "engine/data/Files.h"
#include "engine/scene/Node.h"

// Odds and ends of nodes, of the ground plane (x and z) and of files. For scenes with depth, which stand on that plane.
namespace myHelp {

Node& CloneAndSetParent(const Node& original, Node& parent, Vec3 position, const Quat& turn, Vec3 scale);
Ref<Node> CloneAndSetParent(Ref<Node> original, Ref<Node> parent);  // none, and an error, when one is missing
void ClearChildsImmediate(Node& node);
void AmendBuildingRotation(Node& node);  // to the nearest quarter turn about the upright axis

inline Vec2 Vec3ToVec2(Vec3 point) { return {point.X, point.Z}; }
inline Vec3 Vec2ToVec3(Vec2 point) { return {point.X, 0, point.Y}; }
float angleAB(Vec3 from, Vec3 to);    // radians from z, by way of x; a slope counts as a turn
float GetAngleY(Vec3 from, Vec3 to);  // degrees from z, by way of x
float GetAngle(Vec3 from, Vec3 to);   // degrees from x, by way of z: -90 to 270

std::string SplitString(std::string_view text, size_t piece);  // of "a_b_c"; throws when it has too few
inline int StrToInt(std::string_view text) { return Framework::StringUtils::StringToInt(text); }

template <class T>
std::vector<T> ClearRepetition(const std::vector<T>& list) {
    std::vector<T> firsts;
    for (const T& item : list) {
        if (std::ranges::find(firsts, item) == firsts.end()) firsts.push_back(item);
    }
    return firsts;
}

void DelectDir(Folder folder, const std::string& path);  // what is in it
FileResult CreateFile(Folder folder, const std::string& path, const std::string& name, const std::string& line);
std::string ReadTxt(Folder folder, const std::string& name);  // its lines as one

}  // namespace myHelp
