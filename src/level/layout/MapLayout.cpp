#include <algorithm>

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "engine/motion/Animator.h"
#include "level/facilities/props/HotelMapAppendObject.h"
#include "level/layout/MapPlan.h"
#include "level/map/HotelMapResController.h"

// A hotel's template says each thing once, in one place. The attribute hotel="ATLAS" on its root unfolds that into the
// tree that the game plays on: a look for each level, marks and back parts in their layers, tap areas. See
// docs/maps.md.

namespace {
// art="NAME": a picture of the hotel's own, or one that all hotels share, in its own size and on its own pivot.
struct WantedArt : Component {
    std::string Name;
    void CopyLook(const Component& original) override { Name = static_cast<const WantedArt&>(original).Name; }
};

// levels="3" makes a node a facility; sprites="A B" are what $1 and $2 stand for in the art below it.
struct FacilityLook : Component {
    int Levels = 1;
    std::vector<std::string> Sprites;
};

std::string Replaced(std::string text, std::string_view mark, std::string_view by) {
    for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at + by.size())) {
        text.replace(at, mark.size(), by);
    }
    return text;
}

void ShowAsDrawn(Node& node, const SpritePtr& sprite) {
    Image& image = node.GetOrAdd<Image>();
    image.SetSprite(sprite);
    image.TakesHits = false;
    RectLayout layout = node.Layout();
    layout.SizeDelta = sprite->Size;
    layout.Pivot = sprite->Pivot;
    node.SetLayout(layout);
}

// Presses and upgrades scale a facility's node: the size that the template gives it goes to its parts.
void HandScaleDown(Node& facility) {
    Vec3 scale = facility.LocalScale();
    facility.SetLocalScale(1);
    for (auto& part : facility.Children()) {
        if (part->Name == "Marks") continue;
        part->SetLocalPosition(part->LocalPosition() * scale);
        part->SetLocalScale(part->LocalScale() * scale);
    }
}

Rect AreaIn(const Node& node, const Node& outer) {
    Affine place = node.PlacementIn(outer);
    Vec2 one = place.Point(node.Area().Min()).Flat(), other = place.Point(node.Area().Max()).Flat();
    return {std::min(one.X, other.X), std::min(one.Y, other.Y), std::abs(other.X - one.X), std::abs(other.Y - one.Y)};
}

class MapLayout {
public:
    MapLayout(Node& map, std::string atlas) : _map(map), _atlas(std::move(atlas)) {}

    void Unfold() {
        Node& floor = *_map.Find("Hotel");
        auto& resources = _map.GetOrAdd<HotelMapResController>();
        for (auto& look : floor.GetAll<FacilityLook>()) UnfoldFacility(*look);
        Dress(_map, {}, 0);
        floor.Add<FloorSorter>();
        resources.MapComponentAppendObjects = _map.GetAll<HotelMapAppendObject>();
        ListMovingScenery(resources);
        AddMapPlanIfAsked(_map);
    }

private:
    void UnfoldFacility(const FacilityLook& look) {
        Node& facility = look.Host();
        HandScaleDown(facility);
        RepeatLevels(facility, look);
        Dress(facility, look.Sprites, 0);

        auto tap = facility.Find("Tap");
        auto shape = tap && tap->Size() != Vec2() ? tap : facility.Find("Level0/Body");
        Rect area = AreaIn(shape ? *shape : facility, _map);
        if (tap) MoveOut(*tap, "ResponseArea", area);
        if (auto marks = facility.Find("Marks")) MoveOut(*marks, "Hotel/UILayer", area);
        if (auto back = facility.Find("Back")) {
            back->Name = facility.Name;
            back->SetParent(*_map.Find("Hotel/BackgroundLayer/LayerBack"));
        }
    }

    // Each node named Level becomes Level0, Level1 and so on.
    void RepeatLevels(Node& node, const FacilityLook& look) {
        for (auto& child : node.Children()) RepeatLevels(*child, look);
        auto pattern = node.Find("Level");
        if (!pattern) return;
        for (int level = look.Levels - 1; level >= 0; --level) {
            Node& copy = level == 0 ? *pattern : pattern->CopyTo(node);
            if (level > 0) copy.SetIndex(pattern->Index() + 1);
            copy.Name = Format("Level{0}", level);
            copy.SetActive(level == 0);
            Dress(copy, look.Sprites, level);
        }
    }

    // A part of a facility goes into a layer of the map, under the facility's name.
    void MoveOut(Node& part, std::string_view layer, const Rect& area) {
        part.Name = part.Parent()->Name;
        part.SetParent(*_map.Find(layer), false);
        part.SetLocalScale(1);
        part.SetLayout({.Position = area.Center(), .SizeDelta = area.Size()});
    }

    // Gives a picture to all below that still want one.
    void Dress(Node& root, const std::vector<std::string>& sprites, int level) {
        for (auto& art : root.GetAll<WantedArt>()) {
            std::string name = std::exchange(art->Name, "");
            if (name.empty()) continue;
            for (size_t i = 0; i < sprites.size(); ++i) name = Replaced(name, Format("${0}", i + 1), sprites[i]);
            if (auto sprite = FindArt(name, level)) {
                ShowAsDrawn(art->Host(), sprite);
            } else {
                Log::Error(Format("{0}: there is no picture {1} in {2}", art->Host().Path(), name, _atlas));
            }
        }
    }

    // "desk_#" is desk_3 at level 2; where that isn't drawn desk_2, desk_1, and at last plain desk.
    SpritePtr FindArt(const std::string& name, int level) const {
        for (int look = level + 1; look >= 0; --look) {
            std::string sprite = Replaced(name, "_#", look > 0 ? Format("_{0}", look) : "");
            for (std::string_view atlas : {std::string_view(_atlas), std::string_view("HotelMapCommonAtlas")}) {
                std::string path = sprite.find('/') == sprite.npos ? Format("{0}/{1}", atlas, sprite) : sprite;
                if (auto found = Content::Instance().FindSprite(path)) return found;
            }
        }
        return nullptr;
    }

    // Facilities, their props and the actors that the template brings look after their own pauses.
    void ListMovingScenery(HotelMapResController& resources) const {
        auto isScenery = [&](Node& node) {
            bool isActor = resources.MusicianTransform == &node || resources.WitchTransform == &node;
            return !isActor && !node.Get<FacilityLook>() && !node.Get<HotelMapAppendObject>() &&
                   node.Name != "UILayer" && node.Name != "BackgroundLayer";
        };
        for (auto layer : {"Scenery", "Hotel"}) {
            _map.Find(layer)->Visit([&](Node& node) {
                if (!isScenery(node)) return false;
                if (auto animator = node.Get<Animator>()) resources.AnimatorsInMap.push_back(animator);
                if (auto figure = node.Get<FigureGraphic>()) resources.SkeletalFiguresInMap.push_back(figure);
                return true;
            });
        }
    }

    Node& _map;
    std::string _atlas;
};
}  // namespace

static const bool NAMELESS =
    Template::AddAttribute("art", [](Node& node, const std::string& name) { node.GetOrAdd<WantedArt>().Name = name; });
static const bool NAMELESS = Template::AddAttribute("levels", [](Node& node, const std::string& count) {
    node.GetOrAdd<FacilityLook>().Levels = int(ReadNumbers(count, 1, 1)[0]);
});
static const bool NAMELESS = Template::AddAttribute(
    "sprites", [](Node& node, const std::string& names) { node.GetOrAdd<FacilityLook>().Sprites = ReadWords(names); });

// --- The special objects and points of a map ------------------------------------------------------------------------

static Ref<Node> NodeOfMap(const Node& map, const std::string& path) {
    auto node = map.Find(path);
    if (!node) Log::Error(Format("{0} has no {1}", map.Name, path));
    return node;
}

static void ReadValue(Node&, std::string_view text, int& number) { number = int(ReadNumbers(text, 1)[0]); }
static void ReadValue(Node&, std::string_view text, std::vector<int>& ids) { ids = ReadPointIds(text); }
static void ReadValue(Node& map, const std::string& path, Ref<Node>& node) { node = NodeOfMap(map, path); }

static void ReadValue(Node&, std::string_view text, Vec2& place) {
    auto numbers = ReadNumbers(text, 2);
    place = {numbers[0], numbers[1]};
}

static void ReadValue(Node&, std::string_view text, std::vector<Passage>& passages) {
    auto ids = ReadPointIds(text);
    for (size_t i = 0; i + 1 < ids.size(); i += 2) passages.push_back({ids[i], ids[i + 1]});
}

static void ReadValue(Node& map, std::string_view paths, std::vector<Ref<Node>>& nodes) {
    for (auto& path : ReadWords(paths)) nodes.push_back(NodeOfMap(map, path));
}

static void ReadValue(Node& map, const std::string& path, Ref<Animator>& animator) {
    if (auto node = NodeOfMap(map, path)) animator = node->Get<Animator>();
}

static void ReadValue(Node&, std::string_view text, std::map<eSceneLayerType, int>& layers) {
    auto orders = ReadNumbers(text, 2, MapOrder::Floor);
    layers = {{eSceneLayerType::RoomInside, int(orders[0])}, {eSceneLayerType::ChairInside, int(orders[1])}};
}

template <class T>
static bool AddResource(const char* name, T HotelMapResController::* field) {
    return Template::AddAttribute(name, [field](Node& map, const std::string& value) {
        ReadValue(map, value, map.GetOrAdd<HotelMapResController>().*field);
    });
}

// Attributes run in the order in which they were added: the unfolding comes last.
static bool AddMapAttributes() {
    using Resources = HotelMapResController;
    AddResource("inside", &Resources::KeyLayers);
    AddResource("liftinside", &Resources::EvelvatorInsideRoot);
    AddResource("liftoffset", &Resources::EvelvatorInsideOffset);
    AddResource("liftclips", &Resources::EvelvatorAnimator);
    AddResource("musician", &Resources::MusicianTransform);
    AddResource("witch", &Resources::WitchTransform);
    AddResource("passages", &Resources::ChangeablePath);
    AddResource("ladders", &Resources::MagicLadders);
    AddResource("spacepipeline", &Resources::SpacePipelinePathPoints);
    AddResource("pandacrawls", &Resources::PandaCrawlPathPoints);
    AddResource("pandarolls", &Resources::PandaRollPathPoints);
    AddResource("ghostsenter", &Resources::GhostEnterPathPoints);
    AddResource("ghostswander", &Resources::GhostWanderPathPoints);
    AddResource("blueghostarea", &Resources::OnlyBlueGhostAreaId);
    AddResource("pathfigures", &Resources::SkeletalFiguresInPath);
    AddResource("seapipelines", &Resources::SeaPipelinePaths);
    AddResource("trays", &Resources::MapTransforms);
    return Template::AddAttribute("hotel", [](Node& map, const std::string& atlas) { MapLayout(map, atlas).Unfold(); });
}
static const bool NAMELESS = AddMapAttributes();
