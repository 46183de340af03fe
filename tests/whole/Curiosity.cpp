#include "whole/Curiosity.h"

#include <set>

// Many windows share a name.
static std::string KeyOfSpot(const Target& target) { return target.Window + ":" + target.Path; }

const Target& Curiosity::LeastWorn(const std::vector<Target>& inReach) const {
    return *std::ranges::min_element(inReach, {}, [this](const Target& target) { return WearOf(target); });
}

// Only the ways deeper count, or each way out would be as tempting as home. What was promised and can't be had any
// more must lose its charm, so every press tells a little.
float Curiosity::WearOf(const Target& target) const {
    constexpr float Step = 0.3f, PerPress = 0.15f;
    auto known = _spots.find(KeyOfSpot(target));
    if (known == _spots.end()) return 0;
    const Spot& spot = known->second;
    const auto presses = float(spot.Presses);
    return spot.LeadsTo ? std::min(presses, spot.LeadsTo->LeastWear + Step + PerPress * presses) : presses;
}

void Curiosity::NotePress(const Target& pressed, const std::vector<Target>& inReach) {
    Scene& scene = SceneOf(inReach);
    if (_last) _last->LeadsTo = scene.Age > _last->On->Age ? &scene : nullptr;
    _last = &_spots[KeyOfSpot(pressed)];
    _last->On = &scene;
    ++_last->Presses;
    scene.LeastWear = WearOf(LeastWorn(inReach));
}

void Curiosity::NoteBlindPress(const Target& pressed) { ++_spots[KeyOfSpot(pressed)].Presses; }

Curiosity::Scene& Curiosity::SceneOf(const std::vector<Target>& inReach) {
    std::set<std::string_view> windows;
    for (const Target& target : inReach) windows.insert(target.Window);
    std::string key;
    for (std::string_view window : windows) key.append(window).append(" ");
    return _scenes.try_emplace(key, Scene{.Age = _scenes.size()}).first->second;
}
