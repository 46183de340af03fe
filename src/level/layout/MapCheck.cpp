/*
 * Compares a hotel's scene template with its config tables and gathers a line of text for each
 * thing that doesn't fit: missing points, ways that can't be walked, goods or facilities not open
 * yet, lists of unequal length. Run first sets up the graph of points, which the later checks
 * search, and then goes through areas, upgrades, ways, ghosts, levels and special guests. The
 * checks report through Expect, which notes a fault and goes on, so one run can show many. At the
 * end a registered content check does this for each map group and adds the faults of its vehicles.
 */
#include <algorithm>
#include <map>
#include <numeric>
#include <optional>
#include <set>

#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "level/facilities/FacilityEnums.h"
#include "level/facilities/HotelItemData.h"
#include "level/layout/MapCheck.h"
#include "level/map/HotelMapResController.h"
#include "level/paths/PathSearch.h"
#include "level/themes/ghosts/HalloweenStageComponent.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/vehicles/VehicleCheck.h"
#include "ui/window/UIRoot.h"

namespace {
class MapCheck {
public:
    // Both are kept by reference and have to outlive the check.
    MapCheck(Node& map, const MapConfigSet& tables) : _map(map), _tables(tables) {}

    std::vector<std::string> Run(const std::string& levelTable) {
        auto path = _map.Find("Path");
        auto resources = _map.Get<HotelMapResController>();
        // Without the paths and the resources nothing else can be checked, so this is then the one
        // fault.
        if (!path || !resources) return {"its template is no hotel's"};
        // Adds a component to the map it is given. All that follows needs it, as PointOf and
        // ExpectWay read _paths.
        _paths = path->Add<PointNodeParent>();
        _paths->Init(nullptr, 0, resources->ChangeablePath);
        // An assignment, so it must stay ahead of the first Expect, whose faults it would wipe
        // out.
        _faults = _paths->Faults();
        CheckPoints(*resources);
        for (size_t i = 0; i < _tables.ResponseAreaConfigs.size(); ++i) CheckArea(*_tables.ResponseAreaConfigs[i], i);
        for (size_t i = 0; i < _tables.HotelConfigsUpgrade.size(); ++i) {
            CheckPrices(*_tables.HotelConfigsUpgrade[i], i);
            CheckPetPoints(*_tables.HotelConfigsUpgrade[i], i);
        }
        // The ways with nothing broken; CheckLevel repeats this for levels that break paths.
        CheckWays("");
        CheckLift();
        CheckHauntedHouse(*resources);
        for (size_t i = 0; i < _tables.HotelConfigsLevel.size(); ++i) {
            // The row's name opens its faults: for a table called x, the fourth level reads x[3].
            CheckLevel(*_tables.HotelConfigsLevel[i], Format("{0}[{1}]", levelTable, i));
        }
        for (size_t i = 0; i < _tables.HotelConfigsSpecialGuest.size(); ++i) {
            CheckSpecialGuest(*_tables.HotelConfigsSpecialGuest[i], Format("specialguest[{0}]", i));
        }
        return _faults;
    }

private:
    using Key = eScenePointType;
    using Kind = eHotelComponentType;

    // The values are formatted only on failure, but they are evaluated by the caller each time, so
    // an argument must not follow a pointer that may be null.
    template <class... T>
    void Expect(bool holds, std::string_view text, const T&... values) {
        if (!holds) _faults.push_back(Format(text, values...));
    }

    // Gives 0 for a key that no point has, so that the result can be used as a yes or no.
    // ExpectWay accepts that 0 too.
    int PointOf(Key key) const { return _paths->Keys().contains(key) ? _paths->Keys().at(key) : 0; }
    // Empty when no row has this id; callers have to test it.
    Row<ToolsAreaConfig> ToolOf(int id) const { return _tables.ToolsAreaConfigs.First(&ToolsAreaConfig::Id, id); }
    // Places that guests go to from the reception and leave for the checkout, so CheckWays tests
    // both ways for them, and CheckRobots sends the cleaner there.
    static bool IsRoom(const ToolsAreaConfig& tool) {
        return Kind(tool.Type) == Kind::Room || Kind(tool.Type) == Kind::BathRoom ||
               Kind(tool.Type) == Kind::DiningChair;
    }

    // --- The template -----------------------------------------------------------------------------------------------
    void CheckPoints(const HotelMapResController& resources) {
        std::vector needed{Key::SpawnWaiter, Key::SpawnReceptionist, Key::GuestEnter, Key::GuestExit};
        // A hotel has either one desk for everything, with a single queue, or separate desks for
        // check-in and checkout, each with its own queue.
        if (PointOf(Key::ReceptionCheck)) {
            needed.push_back(Key::ReceptionQueueTarget);
        } else {
            needed.insert(needed.end(),
                          {Key::CheckIn, Key::CheckInQueueTarget, Key::CheckOut, Key::CheckOutQueueTarget});
        }
        for (Key key : needed) Expect(PointOf(key), "no point has the key {0}", NameOf(key));
        for (auto& point : _paths->Nodes()) {
            Expect(point->LocalPosition() != Vec2(), "point {0}: (0, 0) stands for none", point->id);
        }
        for (auto* passages : {&resources.ChangeablePath, &resources.SeaPipelinePaths}) {
            for (auto [from, to] : *passages) {
                auto start = _paths->GetNodeByID(from), end = _paths->GetNodeByID(to);
                // Links have a direction: one from the second point back to the first doesn't
                // count. A missing start gives the same fault.
                Expect(start && std::ranges::count(start->connects, end.Get()), "no link leads from {0} to {1}", from,
                       to);
            }
        }
    }

    void CheckArea(const ResponseAreaConfig& area, size_t row) {
        std::vector<int> points(area.AreaNodeIds.begin(), area.AreaNodeIds.end());
        points.insert(points.end(), {area.PathNode, area.ShadowNodeId});
        // An id of 0 means that none is set, and passes.
        for (int id : points)
            Expect(!id || _paths->GetNodeByID(id), "responsearea[{0}]: there is no point {1}", row, id);
        // Only whether the other area exists is tested here; whether it is of the right kind is up
        // to the checks further down.
        for (int id : {area.AreaSource, area.DependOnArea, area.WorkDependOnArea}) {
            bool isThere = !id || _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, id);
            Expect(isThere, "responsearea[{0}]: there is no area {1}", row, id);
        }

        auto node = _map.Find("Hotel/" + area.HungNode);
        Expect(bool(node), "responsearea[{0}].HungNode: there is no Hotel/{1}", row, area.HungNode);
        auto tool = ToolOf(area.ToolID);
        // The checks below need the tool's row and the node. A missing node has been noted just
        // above.
        if (!node || !tool) return;
        CheckKeysOfKind(Kind(tool->Type), area.HungNode);
        CheckSupply(area, *tool, row);
        if (Kind(tool->Type) == Kind::HotSpring) CheckSpring(area, row);
        CheckSource(area, *tool, row);
        CheckRobots(area, *tool, row);
        CheckGarden(area, *tool, row);
        for (auto& upgrade : _tables.HotelConfigsUpgrade) {
            // Looks are found by the tool's Image, whereas CheckSupply matches the same table by
            // its Id.
            if (upgrade->ItemId != tool->Image) continue;
            auto look = node->Find(Format("Level{0}", upgrade->Level));
            Expect(bool(look), "{0} has no look for level {1}", area.HungNode, upgrade->Level);
            if (!look || !tool->ShowOutput) continue;
            auto places = look->Find("Items/Level0");
            // For a tool that shows its output, each slot needs a child to stand at: 3 slots with
            // 2 children under Items/Level0 are a fault.
            Expect(places && int(places->ChildCount()) >= upgrade->Slots,
                   "{0} has no room for the {1} items of level {2}", area.HungNode, upgrade->Slots, upgrade->Level);
        }
    }

    void CheckKeysOfKind(Kind kind, const std::string& facility) {
        // A kind that needs several points has a row for each, as Lover has.
        static constexpr std::pair<Kind, Key> Needs[] = {
            {Kind::HotelRestZone, Key::RestZone}, {Kind::Lover, Key::LoverPoint1},
            {Kind::Lover, Key::LoverPoint2},      {Kind::Musician, Key::MusicianPlayPoint},
            {Kind::Stage, Key::StageQueue1},      {Kind::Fountain, Key::FountainQueue1},
        };
        for (auto [needy, key] : Needs) {
            Expect(needy != kind || PointOf(key), "{0} needs a point with the key {1}", facility, NameOf(key));
        }
    }

    // Only what works by itself has something in store for a neighbour.
    void CheckSource(const ResponseAreaConfig& area, const ToolsAreaConfig& tool, size_t row) {
        auto source = _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, area.AreaSource);
        auto maker = source ? ToolOf(source->ToolID) : nullptr;
        // Only the first entry of ItemNeed is compared with what the source makes. Without an
        // AreaSource there is no source, isFed is false, and the Expect below passes all the same.
        bool isFed = maker && maker->AutoWork && !tool.ItemNeed.empty() &&
                     std::ranges::count(maker->Output, tool.ItemNeed.front()) > 0;
        Expect(!area.AreaSource || isFed, "responsearea[{0}].AreaSource: doesn't make what {1} needs", row,
               area.HungNode);
    }

    void CheckSpring(const ResponseAreaConfig& spring, size_t row) {
        auto room = _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, spring.DependOnArea);
        auto tool = room ? ToolOf(room->ToolID) : nullptr;
        Expect(tool && Kind(tool->Type) == Kind::Room, "responsearea[{0}].DependOnArea: the spring has no room", row);
        // Without a room there is no point to start from.
        if (!room) return;
        // Tested there and back, because links have a direction and a search in one says nothing
        // about the other.
        ExpectWay("", room->PathNode, spring.ShadowNodeId, "a bather");
        ExpectWay("", spring.ShadowNodeId, room->PathNode, "a bather");
    }

    // Stores, the stations that switch machines on, and beds.
    void CheckSupply(const ResponseAreaConfig& area, const ToolsAreaConfig& tool, size_t row) {
        Kind kind = Kind(tool.Type);
        if (kind == Kind::ToolController || kind == Kind::ToolOperation || kind == Kind::RobotOperation) {
            // Just that something is named; CheckArea has tested whether that area exists.
            Expect(area.DependOnArea, "responsearea[{0}].DependOnArea: the station controls nothing", row);
        }
        if (kind == Kind::WaterVat || kind == Kind::IngredientHolder) {
            Expect(!tool.ItemNeed.empty(), "responsearea[{0}]: its tool has no ItemNeed to be filled with", row);
        }
        Expect(kind != Kind::FeedPort || tool.AutoWork, "responsearea[{0}]: a feed port fills only by AutoWork", row);

        // Counts the plants of the whole map, whatever level they open at.
        auto plants = std::ranges::count_if(_tables.ResponseAreaConfigs, [this](auto& other) {
            return ToolOf(other->ToolID) && Kind(ToolOf(other->ToolID)->Type) == Kind::Plant;
        });
        for (auto& upgrade : _tables.HotelConfigsUpgrade) {
            // Each upgrade row of this tool is tested, so a store that is empty at a single level
            // is found.
            if (upgrade->ItemId != tool.Id) continue;
            bool isStore = kind == Kind::WaterVat || kind == Kind::FeedPort;
            float volume = kind == Kind::WaterVat ? upgrade->WaterVolume : upgrade->FeedPortVolume;
            // Vats and feed ports are measured by volume, the others by Slots. A vat with a volume
            // of 0.5 counts as empty, as the least is 1.
            bool holdsNothing = isStore ? volume < 1 : upgrade->Slots < 1;
            bool hasToHold = isStore || kind == Kind::IngredientHolder || kind == Kind::Plant;
            Expect(!hasToHold || !holdsNothing, "{0} holds nothing at level {1}", area.HungNode, upgrade->Level);
            // A zone with 4 slots on a map with 3 plants is a fault.
            Expect(kind != Kind::PlantZone || upgrade->Slots <= plants, "{0} has fewer plants than Slots at level {1}",
                   area.HungNode, upgrade->Level);
        }
    }

    // Both robots get to where they work, and the cleaner has energy that its bar can show.
    void CheckRobots(const ResponseAreaConfig& area, const ToolsAreaConfig& tool, size_t row) {
        constexpr int CellsOfBar = 6;
        if (Kind(tool.Type) == Kind::RobotOperation) {
            Expect(area.NeedRobotForm == 1 || area.NeedRobotForm == 2,
                   "responsearea[{0}].NeedRobotForm: neither 1 nor 2", row);
            Expect(_map.Find("CyberRobot") && PointOf(Key::SpawnCyberRobot),
                   "{0} needs a CyberRobot, and a point with the key SpawnCyberRobot", area.HungNode);
            // The robot goes to the shadow node if there is one, otherwise to the path node.
            ExpectWay("", PointOf(Key::SpawnCyberRobot), area.ShadowNodeId ? area.ShadowNodeId : area.PathNode,
                      "the cyber robot");
        }
        // From here on it is about the cleaner, which belongs to the charging base.
        if (Kind(tool.Type) != Kind::ChargingBase) return;
        for (auto& upgrade : _tables.HotelConfigsUpgrade) {
            // The energy has to be from 1 to 6, for each level of this base; rows of other tools
            // pass.
            Expect(upgrade->ItemId != tool.Id || (upgrade->RobotEnergy >= 1 && upgrade->RobotEnergy <= CellsOfBar),
                   "{0}: RobotEnergy at level {1} isn't 1 to {2}", area.HungNode, upgrade->Level, CellsOfBar);
        }
        for (auto& place : _tables.ResponseAreaConfigs) {
            auto kind = ToolOf(place->ToolID);
            // The cleaner goes to rooms and space chairs, and has to get back to its base from
            // each.
            if (!kind || (!IsRoom(*kind) && Kind(kind->Type) != Kind::SpaceChair)) continue;
            ExpectWay("", area.PathNode, place->PathNode, "the cleaner");
            ExpectWay("", place->PathNode, area.PathNode, "the cleaner");
        }
    }

    // --- Ghosts and magic -------------------------------------------------------------------------------------------
    void CheckHauntedHouse(const HotelMapResController& resources) {
        // A copy, since the other points are added to it.
        std::vector points = resources.GhostEnterPathPoints;
        std::ranges::copy(resources.GhostWanderPathPoints, std::back_inserter(points));
        // The points beside the stage are fixed in code, so they are looked for only on maps whose
        // tools include a stage.
        if (_tables.ToolsAreaConfigs.First(&ToolsAreaConfig::Type, int(Kind::HalloweenStage))) {
            std::ranges::copy(HalloweenStageComponent::LeftPoints, std::back_inserter(points));
            std::ranges::copy(HalloweenStageComponent::RightPoints, std::back_inserter(points));
        }
        for (int id : points) Expect(bool(_paths->GetNodeByID(id)), "there is no point {0} for ghosts", id);
        for (Key key : {Key::WitchPoint1, Key::WitchPoint2}) {
            // The witch's points matter only where the map has a witch.
            Expect(!resources.WitchTransform || PointOf(key), "no point has the key {0}", NameOf(key));
        }
        for (auto& level : _tables.HotelConfigsLevel) CheckHauntedLevel(*level, resources);
    }

    void CheckHauntedLevel(const HotelLevelConfig& level, const HotelMapResController& resources) {
        auto open = ToolsAt(level.LevelId);
        // Tells whether a ghost area open at this level takes ghosts of the given kind. The area
        // named by OnlyBlueGhostAreaId takes blue ones, each other area red ones, and for red its
        // tool must also have WaylaysGuests.
        auto hasAreaFor = [&](HotelGhostType type) {
            return std::ranges::any_of(_tables.ResponseAreaConfigs, [&](auto& area) {
                auto tool = ToolOf(area->ToolID);
                auto served =
                    area->Id == resources.OnlyBlueGhostAreaId ? HotelGhostType::BlueGhost : HotelGhostType::RedGhost;
                return std::ranges::count(open, tool) && Kind(tool->Type) == Kind::GhostArea && served == type &&
                       (tool->WaylaysGuests || type == HotelGhostType::BlueGhost);
            });
        };
        std::string row = Format("level {0}", level.LevelId);
        Expect(level.GhostType.size() == level.GhostEnterTime.size(), "{0}.GhostType: not one for each GhostEnterTime",
               row);
        // A set, so that a kind that comes several times is reported once.
        for (int type : std::set(level.GhostType.begin(), level.GhostType.end())) {
            Expect(hasAreaFor(HotelGhostType(type)), "{0}.GhostType: no area for a ghost of kind {1} is open yet", row,
                   type);
        }
        Expect(level.GhostType.empty() || IsOpen(Kind::GhostMachine, level.LevelId),
               "{0}.GhostType: no ghost machine is open yet", row);
        Expect(level.StageOrderNum == 0 || IsOpen(Kind::HalloweenStage, level.LevelId),
               "{0}.StageOrderNum: no stage is open yet", row);
    }

    // --- Ways -------------------------------------------------------------------------------------------------------
    void ExpectWay(const std::string& when, int from, int to, std::string_view who) {
        auto start = _paths->GetNodeByID(from), end = _paths->GetNodeByID(to);
        // A point that doesn't exist passes, so callers can hand over the 0 of an optional key.
        // Only two points that are there, with no way from the first to the second, make a fault.
        bool isFound = !start || !end || !SearchPath(*start, *end, PathEstimate::Straight).empty();
        Expect(isFound, "{0}{1} can't get from point {2} to {3}", when, who, from, to);
    }

    // Where a lift carries guests, their points needn't be linked.
    void CheckWays(const std::string& when) {
        enum { ByWaiter, ByReceptionist };
        // With a single desk both check-in and checkout are at ReceptionCheck. A map with a lift
        // point skips the tests of guests' ways here, and CheckLift has its own.
        bool hasOneDesk = PointOf(Key::ReceptionCheck), guestsWalk = !PointOf(Key::ElvatorDownPoint);
        int checkIn = PointOf(hasOneDesk ? Key::ReceptionCheck : Key::CheckIn);
        int checkOut = PointOf(hasOneDesk ? Key::ReceptionCheck : Key::CheckOut);
        if (guestsWalk) {
            ExpectWay(when, PointOf(Key::GuestEnter), checkIn, "a guest");
            ExpectWay(when, checkOut, PointOf(Key::GuestExit), "a guest");
            ExpectWay(when, checkOut, PointOf(Key::GuestWaitTaxi), "a guest");
            // Counts through the enum, so StageQueue1 to StageQueue6 have to stay next to each
            // other. Places that the map lacks pass.
            for (int place = int(Key::StageQueue1); place <= int(Key::StageQueue6); ++place) {
                ExpectWay(when, PointOf(Key(place)), checkOut, "a spectator");
            }
        }
        for (auto& area : _tables.ResponseAreaConfigs) {
            auto tool = ToolOf(area->ToolID);
            if (!tool) continue;
            if (guestsWalk && IsRoom(*tool)) {
                ExpectWay(when, checkIn, area->PathNode, "a guest");
                ExpectWay(when, area->PathNode, checkOut, "a guest");
            }
            // Looked up under ResponseArea, not under Hotel as in CheckArea.
            if (!_map.Find("ResponseArea/" + area->HungNode)) continue;  // nobody is sent there
            // The two enum values are those of the Worker column. Of the facilities with any other
            // worker, only rooms are tested.
            if (tool->Worker != ByWaiter && tool->Worker != ByReceptionist && !IsRoom(*tool)) continue;
            // The receptionist starts from a point of their own; all other cases are reckoned from
            // the waiter's, rooms with another Worker included.
            int home = PointOf(tool->Worker == ByReceptionist ? Key::SpawnReceptionist : Key::SpawnWaiter);
            ExpectWay(when, home, area->PathNode, "the staff");
            ExpectWay(when, area->PathNode, home, "the staff");
        }
    }

    void ExpectKeys(std::string_view what, std::initializer_list<Key> keys) {
        for (Key key : keys) Expect(PointOf(key), "{0}: no point has the key {1}", what, NameOf(key));
    }

    void CheckLift() {
        if (!_map.Find("Hotel/Elevator")) return;
        ExpectKeys("the lift", {Key::ElvatorDownPoint, Key::ElvatorUpPoint});
        // There are two layouts. One with a first waiting queue needs only the second queue as
        // well; otherwise guests walk between the lift, the desk and the exit, and those ways are
        // searched.
        if (PointOf(Key::FirstWaitQueuePoint1)) return ExpectKeys("the lift", {Key::SecondWaitQueuePoint1});
        ExpectWay("", PointOf(Key::ElvatorUpPoint), PointOf(Key::ReceptionCheck), "a guest");
        ExpectWay("", PointOf(Key::ReceptionCheck), PointOf(Key::GuestExit), "a guest");
        ExpectWay("", PointOf(Key::GuestExit), PointOf(Key::ElvatorInside1), "a guest");
    }

    void CheckCars(const HotelLevelConfig& level, const std::string& row) {
        // Below 1 no guest of this level comes by car, and the map needs no points for it.
        if (level.GuestDriveLimit < 1) return;
        ExpectKeys(row + ".GuestDriveLimit",
                   {Key::CarEnter, Key::CarStop, Key::CarInside, Key::CarExit, Key::BackDoorIn, Key::BackDoorOut});
        // Follows the car's trip leg by leg, from entry over stop and parking place to exit. The
        // back doors only have to exist.
        ExpectWay(row + ": ", PointOf(Key::CarEnter), PointOf(Key::CarStop), "a car");
        ExpectWay(row + ": ", PointOf(Key::CarStop), PointOf(Key::CarInside), "a car");
        ExpectWay(row + ": ", PointOf(Key::CarInside), PointOf(Key::CarExit), "a car");
    }

    void CheckHotGuests(const HotelLevelConfig& level, const std::string& row) {
        bool hasFountain = IsOpen(Kind::Fountain, level.LevelId);
        for (int id : level.GuestTypeGroup) {
            auto group = _tables.GuestGroupConfigs.First(&GuestGroupConfig::Id, id);
            // Heat matters only with a HotDuration above 0; an id without a group isn't reported
            // here.
            bool isHot = group && group->HotDuration > 0;
            Expect(!isHot || hasFountain, "{0}.GuestTypeGroup: no fountain cools group {1} yet", row, id);
        }
    }

    void CheckPets(const HotelLevelConfig& level, const std::string& row, const std::set<int>& goods) {
        // Either guests with pets or orders by pets are enough for the tests below.
        if (level.GuestWithPet < 1 && level.PetOrderNum < 1) return;
        ExpectKeys(row + ".GuestWithPet", {Key::SpecialServiceQueue1});
        // goods holds what the facilities open at this level put out, as gathered by CheckLevel.
        for (int id : level.PetOrderIDArr)
            Expect(goods.contains(id), "{0}.PetOrderIDArr: nothing makes {1} yet", row, id);
        for (int id : level.PetTypeGroup) {
            auto group = _tables.PetGroupConfigs.First(&PetGroupConfig::Id, id);
            Expect(group && !group->PetIdGroup.empty(), "{0}.PetTypeGroup: there are no pets in group {1}", row, id);
        }
    }

    bool IsOpen(Kind kind, int levelId) const {
        // Open means that one facility of the kind is enough, at whatever place it stands.
        return std::ranges::any_of(ToolsAt(levelId), [kind](auto& tool) { return Kind(tool->Type) == kind; });
    }

    // Each kind of guest needs its facilities, and some a group of their own.
    void CheckKindsOfGuest(const HotelLevelConfig& level, const std::string& row) {
        // The luggage group is named by the level itself, but these two are fixed here and have to
        // match ids in the table of guest groups.
        constexpr int GamblersGroup = 502, SkiersGroup = 600;
        auto isAnyTagged = [](const List<int>& tags) {
            return std::ranges::any_of(tags, [](int tag) { return tag > 0; });
        };
        // One row for each rule: Come says whether the level uses it, Needs lists kinds that must
        // all be open, Group is a guest group that must exist, and Column is the name used in the
        // fault. A new kind of guest needs only a row.
        const struct {
            const char* Column;
            bool Come;
            std::vector<Kind> Needs;
            std::optional<int> Group = std::nullopt;
        } kinds[] = {
            {"SpaceVisitGuestTags", isAnyTagged(level.SpaceVisitGuestTags), {Kind::ClubCenter, Kind::SpaceChair}},
            {"BathGuestTimeline", !level.BathGuestTimeline.empty(), {Kind::BathRoom, Kind::Boiler}},
            {"SkiingGuestTimeline", !level.SkiingGuestTimeline.empty(), {Kind::VendingMachine}, SkiersGroup},
            {"VendingRatio", level.VendingRatio > 0, {Kind::VendingMachine}},
            {"SlotCount", isAnyTagged(level.SlotCount), {Kind::Slot}, GamblersGroup},
            {"LuggageGuestTag", isAnyTagged(level.LuggageGuestTag), {Kind::LuggageRack}, level.LuggageGuestGroup},
            {"GuestWithPet", level.GuestWithPet > 0, {Kind::PetFosterZone}},
            {"PetOrderNum", level.PetOrderNum > 0, {Kind::PetFeedingZone}},
        };
        for (const auto& guests : kinds) {
            if (!guests.Come) continue;
            for (Kind kind : guests.Needs) {
                Expect(IsOpen(kind, level.LevelId), "{0}.{1}: no {2} is open yet", row, guests.Column, ToText(kind));
            }
            bool hasGroup = !guests.Group || _tables.GuestGroupConfigs.First(&GuestGroupConfig::Id, *guests.Group);
            // The 0 is never printed: without a Group hasGroup is true. It is there because the
            // argument is evaluated anyway.
            Expect(hasGroup, "{0}.{1}: there is no guest group {2}", row, guests.Column, guests.Group.value_or(0));
        }
    }

    void CheckLuggage(const HotelLevelConfig& level, const std::string& row) {
        auto group = _tables.GuestGroupConfigs.First(&GuestGroupConfig::Id, level.LuggageGuestGroup);
        // For a level with tagged luggage guests, CheckKindsOfGuest reports a group that doesn't
        // exist, so it is passed over here.
        if (!group || std::ranges::none_of(level.LuggageGuestTag, [](int tag) { return tag > 0; })) return;
        for (const std::string& look : group->AvatarGroup) {
            // Luggage is found by the guest's look, so each look in the group needs an item whose
            // GuestAvatar is the same text.
            Expect(bool(_tables.ItemsConfigs.First(&ItemsConfig::GuestAvatar, look)),
                   "{0}.LuggageGuestGroup: {1} has no luggage", row, look);
        }
    }

    void CheckLaundry(const HotelLevelConfig& level, const std::string& row) {
        if (std::ranges::none_of(level.WashingGuestTag, [](int tag) { return tag > 0; })) return;
        ExpectKeys(row + ".WashingGuestTag", {Key::SpecialServiceQueue1});
        auto open = ToolsAt(level.LevelId);
        // False for an area that doesn't exist, so the result of a lookup can be passed in as it
        // is.
        auto isOpen = [&](const Row<ResponseAreaConfig>& area, auto fits) {
            return area &&
                   std::ranges::any_of(open, [&](auto& tool) { return tool->Id == area->ToolID && fits(*tool); });
        };
        auto isMachine = [](const ToolsAreaConfig& tool) { return Kind(tool.Type) == Kind::WashingMachine; };
        auto isRack = [](const ToolsAreaConfig& tool) {
            return tool.SpecialServiceType == int(SpecialServiceType::LaundryRack);
        };
        // The machine and the rack it names in WorkDependOnArea have to be open at the same level;
        // a machine whose rack opens later doesn't count.
        auto washes = [&](const Row<ResponseAreaConfig>& area) {
            return isOpen(area, isMachine) &&
                   isOpen(_tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, area->WorkDependOnArea), isRack);
        };
        Expect(std::ranges::any_of(_tables.ResponseAreaConfigs, washes),
               "{0}.WashingGuestTag: no washing machine fills a laundry rack yet", row);
    }

    void CheckPetPoints(const HotelUpgradeConfig& upgrade, size_t row) {
        for (auto* points : {&upgrade.PetPointDog, &upgrade.PetPointCat, &upgrade.PetPointCommon}) {
            for (int id : *points)
                Expect(bool(_paths->GetNodeByID(id)), "upgrade[{0}]: there is no point {1}", row, id);
        }
        // Ways are searched from the first common point to each of them. An empty list never
        // reaches front(), since the loop doesn't run.
        for (int id : upgrade.PetPointCommon) ExpectWay("", upgrade.PetPointCommon.front(), id, "a pet");
    }

    // --- The tables -------------------------------------------------------------------------------------------------
    void CheckPrices(const HotelUpgradeConfig& upgrade, size_t row) {
        auto tool = ToolOf(upgrade.ItemId);
        // Only rooms need the three prices, so rows of other tools, or of none, are left out.
        if (!tool || Kind(tool->Type) != Kind::Room) return;
        Expect(upgrade.Cost1.size() == 3 && upgrade.Cost2.size() == 3,
               "upgrade[{0}].Cost1, Cost2: not a price for each of the three moods", row);
    }

    // The kinds of facility that stand in the hotel when a level is played.
    std::vector<Row<ToolsAreaConfig>> ToolsAt(int levelId) const {
        std::vector<Row<ToolsAreaConfig>> tools;
        for (auto& area : _tables.ResponseAreaConfigs) {
            // The first upgrade row of a tool decides when it opens: with UnlockLevelId 5 it is
            // missing at level 4 and there from level 5 on. A tool that hangs in two areas is
            // listed twice.
            auto first = _tables.HotelConfigsUpgrade.First(&HotelUpgradeConfig::ItemId, area->ToolID);
            if (first && first->UnlockLevelId <= levelId && ToolOf(area->ToolID)) tools.push_back(ToolOf(area->ToolID));
        }
        return tools;
    }

    Row<ResponseAreaConfig> AreaOfKind(int areaId, Kind kind) const {
        auto area = _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, areaId);
        // Empty if the area is missing, has no tool, or is of another kind, so callers have one
        // case to handle.
        return area && ToolOf(area->ToolID) && Kind(ToolOf(area->ToolID)->Type) == kind ? area : nullptr;
    }

    void CheckGarden(const ResponseAreaConfig& area, const ToolsAreaConfig& tool, size_t row) {
        Kind kind = Kind(tool.Type);
        bool sells = ToSpecialServiceType(tool.SpecialServiceType) == SpecialServiceType::Sell;
        // Both work on the flower beds, so the area they name has to be one.
        if (sells || kind == Kind::IrrigationMachine) {
            Expect(bool(AreaOfKind(area.WorkDependOnArea, Kind::FlowerPlant)),
                   "responsearea[{0}].WorkDependOnArea: {1} are no flower beds", row, area.WorkDependOnArea);
        }
        Expect(kind != Kind::FlowerPlant || area.AreaNodeIds.size() >= 3,
               "responsearea[{0}].AreaNodeIds: not a point for each of the three beds", row);

        // Only a park that names another park in DependOnArea sends its pandas on; for everything
        // else the method ends here.
        auto sibling = kind == Kind::PandaPark ? AreaOfKind(area.DependOnArea, kind) : nullptr;
        if (!sibling) return;
        int gate = area.ShadowNodeId ? area.ShadowNodeId : area.PathNode;
        // The pandas' way leads from each spot to this park's gate, and from there to each spot of
        // the other park. Both halves are searched, in that direction only.
        for (int spot : area.AreaNodeIds) ExpectWay("", spot, gate, "a panda");
        for (int spot : sibling->AreaNodeIds) ExpectWay("", gate, spot, "a panda");
    }

    // Follows the pandas from park to park: an order in an empty one would hold up all that come after it.
    void CheckPandaOrders(const HotelLevelConfig& level, const std::string& row, const std::set<int>& goods) {
        if (level.PandaOrderNum < 1) return;
        for (int id : level.PandaOrderIDArr)
            Expect(goods.contains(id), "{0}.PandaOrderIDArr: nothing makes {1} yet", row, id);
        // More places than orders are allowed, fewer aren't.
        Expect(int(level.PandaOrderPlace.size()) >= level.PandaOrderNum, "{0}.PandaOrderPlace: not one for each order",
               row);

        std::map<int, int> pandasIn;
        if (auto home = _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::HungNode, std::string("PandaPark"))) {
            // Starts with 0 to 2 pandas, depending on which of the two are in the template. Other
            // parks start at 0, which the map gives for an id it doesn't know yet.
            pandasIn[home->Id] = bool(_map.FindDeep("PandaBoy")) + bool(_map.FindDeep("PandaGirl"));
        }
        for (int id : level.PandaOrderPlace) {
            auto park = AreaOfKind(id, Kind::PandaPark);
            // Stops at the first such place, as the counts mean nothing after it. With 2 pandas at
            // home that move on after each order, a third order at home ends up here.
            if (!park || pandasIn[id] == 0)
                return Expect(false, "{0}.PandaOrderPlace: no panda is in {1} when its turn comes", row, id);
            // In the last park of the chain a panda stays after its order, so the count doesn't
            // change.
            if (!AreaOfKind(park->DependOnArea, Kind::PandaPark)) continue;
            --pandasIn[id];
            ++pandasIn[park->DependOnArea];
        }
    }

    void CheckLevel(const HotelLevelConfig& level, const std::string& row) {
        std::set<int> facilities, goods;
        // Gathers what is open at this level and what it puts out; the tests below, and those for
        // pets and pandas, go by these two sets.
        for (auto& tool : ToolsAt(level.LevelId)) {
            facilities.insert(tool->Id);
            goods.insert(tool->Output.begin(), tool->Output.end());
        }
        for (int id : level.RoomType) Expect(facilities.contains(id), "{0}.RoomType: no room {1} is open yet", row, id);
        for (int id : level.SpecialServiceArea) {
            Expect(facilities.contains(id), "{0}.SpecialServiceArea: no spot {1} is open yet", row, id);
        }
        int second = level.SpecialServiceTwoArea;
        Expect(!second || facilities.contains(second), "{0}.SpecialServiceTwoArea: no spot {1} is open yet", row,
               second);
        Expect(level.LoveProcessReward.size() == level.LoveProcessValue.size(),
               "{0}.LoveProcessReward: not one for each LoveProcessValue", row);
        for (int id : level.RoomServiceItems) {
            auto item = _tables.ItemsConfigs.First(&ItemsConfig::Id, id);
            // Laundry isn't in any Output list that is required here, so its items pass by their
            // type.
            Expect(goods.contains(id) || (item && item->Type == HotelItemData::LaundryType),
                   "{0}.RoomServiceItems: nothing makes {1} yet", row, id);
        }

        CheckCars(level, row);
        CheckHotGuests(level, row);
        CheckKindsOfGuest(level, row);
        CheckLuggage(level, row);
        CheckLaundry(level, row);
        CheckPets(level, row, goods);
        CheckPandaOrders(level, row, goods);

        auto sum = [](const List<int>& counts) { return std::accumulate(counts.begin(), counts.end(), 0); };
        // The three lists are read side by side, one entry for each batch of orders.
        size_t batches = level.GeneratorCount.size();
        Expect(level.GeneratorCondition.size() == batches && level.GeneratorTimeLimit.size() == batches,
               "{0}.GeneratorCondition, GeneratorTimeLimit: not one for each GeneratorCount", row);
        // The batches may be split differently from the rooms, but the totals have to agree: {3,
        // 4} and {5, 2} are both 7.
        Expect(sum(level.GeneratorCount) == sum(level.RoomOrderCount),
               "{0}.GeneratorCount: not as many orders as RoomOrderCount", row);

        // Leaves the method for levels that break nothing, so tests for all levels have to go
        // above this line.
        if (level.BreakPathIds.empty()) return;
        // The graph is shared by all levels. The ways are searched again with these paths broken,
        // and the call without arguments ends the change before the next level is checked.
        _paths->ChangePath({level.BreakPathIds.begin(), level.BreakPathIds.end()});
        CheckWays(row + ".BreakPathIds: ");
        _paths->ChangePath();
    }

    // One who lives in a rest zone or at the table for two.
    void CheckSpecialGuest(const SpecialGuestConfig& guest, const std::string& row) {
        auto open = ToolsAt(guest.LevelId);
        auto isOpen = [&](auto fits) { return std::ranges::any_of(open, [&](auto& tool) { return fits(*tool); }); };
        auto area = _tables.ResponseAreaConfigs.First(&ResponseAreaConfig::Id, guest.Destination);
        // Type 0 lives in a rest zone, any other at the table for two.
        Kind zone = guest.GuestType == 0 ? Kind::HotelRestZone : Kind::Lover;
        Expect(area && isOpen([&](auto& tool) { return tool.Id == area->ToolID && Kind(tool.Type) == zone; }),
               "{0}.Destination: {1} is no open zone of this kind of guest", row, guest.Destination);
        if (area) ExpectWay(row + ": ", PointOf(Key::GuestEnter), area->PathNode, "a guest");

        auto level = _tables.HotelConfigsLevel.First(&HotelLevelConfig::LevelId, guest.LevelId);
        // False if the level has no row, which keeps the Expect below from reading through an
        // empty one. The map's id is the level's divided by 1000: level 3012 belongs to map 3.
        bool takesTurns = level && zone == Kind::HotelRestZone && guest.OrderCount > 0 &&
                          WorldConfigModel::GetConfigMap(guest.LevelId / 1000)->EnableSpecialOrderHandler;
        Expect(!takesTurns || (level->SpecialOrderFirstTime.size() == 2 && level->SpecialOrderInterval.size() == 2),
               "{0}: the rest zone of level {1} has no times for its orders", row, guest.LevelId);

        for (int id : guest.OrderItems) {
            Expect(isOpen([id](auto& tool) { return std::ranges::count(tool.Output, id) > 0; }),
                   "{0}.OrderItems: nothing makes {1} yet", row, id);
        }
        bool hasMusician = isOpen([](auto& tool) { return Kind(tool.Type) == Kind::Musician; });
        for (int id : guest.OrderService) {
            // The ids are those of tools; one that has no row counts as service 0.
            auto service = ToSpecialServiceType(ToolOf(id) ? ToolOf(id)->SpecialServiceType : 0);
            // A photograph needs no facility, a musical show needs a musician open at this level.
            // Either is only for guests at the table for two.
            bool isGiven = service == SpecialServiceType::Photograph ||
                           (service == SpecialServiceType::MusicalShow && hasMusician);
            Expect(isGiven && zone == Kind::Lover, "{0}.OrderService: nobody gives {1} there yet", row, id);
        }
        // Items and services share one list of weights: 3 items and 2 services need 5.
        Expect(guest.ItemsWeight.size() == guest.OrderItems.size() + guest.OrderService.size(),
               "{0}.ItemsWeight: not one for each item and service", row);
    }

    Node& _map;
    const MapConfigSet& _tables;
    Ref<PointNodeParent> _paths;
    std::vector<std::string> _faults;
};
}  // namespace

// Leaves a PointNodeParent on the map's Path node, which CheckMapOfGroup uses afterwards; so pass
// a map made for this.
std::vector<std::string> FindMapFaults(Node& map, const MapConfigSet& tables, const std::string& levelTable) {
    return MapCheck(map, tables).Run(levelTable);
}

static void CheckMapOfGroup(ContentCheck& check, const WorldConfigModel::MapsUserGroup& group) {
    // One shared set of tables, which InitMapConfigs fills for this group; its faults have to be
    // found before the next group is loaded.
    auto& tables = HotelConfigManager::Instance();
    auto config = WorldConfigModel::GetConfigMap(group.MapId);
    if (config && !config->IsInGame) return;               // it is only announced
    if (!config || !tables.InitMapConfigs(group)) return;  // told of by the check of the tables alone
    auto source = UIRoot::LoadTemplet(config->MapFilePath);
    if (!source) return check.Say(Format("hotel {0}", group.MapId), "there is no template " + config->MapFilePath);
    // The check works on an instance made from the template, since it adds a component and changes
    // paths.
    auto map = source->Make();
    auto faults = FindMapFaults(*map, tables, LowerCase(group.Level));
    // FindMapFaults puts this component on Path, once it has found that the template is a hotel's.
    // The vehicles are checked on the same graph, and their faults join the list.
    if (auto paths = map->Get<PointNodeParent>("Path")) {
        auto way = ExitMapWay(config->DefaultExitMapWay);
        std::ranges::copy(FindVehicleFaults(*map, *paths, group.MapId, way), std::back_inserter(faults));
    }
    for (auto& fault : faults) check.Say(Format("hotel {0}", group.MapId), fault);
}

// Registers itself when the program's static objects are set up, so nothing has to call it by
// name.
static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
    Rows<WorldConfigModel::MapsUserGroup> groups;  // all of them, not the player's alone
    LoadTables(LoadText("Configs/UserGroup/world"), {groups});
    for (auto& group : groups) CheckMapOfGroup(check, *group);
}};
