#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Math.h"
#include "engine/scene/Routine.h"
#include "meta/rooms/RoomData.h"

class Animator;
class Camera;
class RoomGraphic;
class RoomItem;
class RoomNode;

// A room of the home. It is data alone until it is shown; then it has a picture, and a node for each place in it.
class Room : public Object {
public:
    enum class RoomType { Normal, Exhibition };
    static constexpr float DESIGN_WIDTH = 1625, DESIGN_HEIGHT = 966;  // 100 of these to a unit of the world
    static constexpr int QUEUE_BASE_ITEM = 10;
    using Nodes = std::vector<Ref<RoomNode>>;
    using Items = std::vector<Ref<RoomItem>>;

    Room(int roomId, int resId, RoomType roomType);
    ~Room() override;

    int Id() const { return _roomId; }
    int ResId() const { return _roomResId; }
    RoomType Type() const { return _roomType; }
    Gameplay::RoomData& Data() { return _data; }
    bool IsUnlock() const { return _data.GetStorageRoom().Unlocked; }
    bool NeedClean() const { return _data.RoomConfig().NeedClean && !_data.GetStorageRoom().AlreadyClean; }
    bool IsComplete() const { return _data.GetStorageRoom().AlreadyComplete; }  // its celebration has been held
    bool IsRoomComplete() const { return _data.IsRoomComplete(); }
    bool IsToBeContinuedRoomLevel() const { return _data.IsToBeContinuedRoomLevel(); }
    int OwnNodeCount() const { return _data.CurrentOwnNodeCount(); }
    int NodeCount() const { return _data.RoomConfig().SumNodeCount; }
    void Unlock();
    void Reset();  // forgets all that the player has done in it
    bool HaveRedPoint();

    // --- Its picture ------------------------------------------------------------------------------------------------
    void PreloadRoomCfg();
    void InitGraphic();
    bool IsCurrentRoomReady() const;  // all of it could be loaded
    void InitAlongWithNodeGraphic();
    void ClearGraphic();
    Ref<Node> Transform() const;

    // --- Nodes and styles, while it is shown ------------------------------------------------------------------------
    Ref<RoomNode> GetNode(int64_t nodeId) const;   // logs one that is missing
    Ref<RoomNode> FindNode(int64_t nodeId) const;  // doesn't
    bool IsShown(const std::string& itemId) const;
    Nodes GetAllNodes() const;
    Nodes GetAllPurchasedNode() const;  // with some of their styles bought, but not all
    Items GetDisplayedItems() const;
    Items GetAllItemsOfRoom() const;
    Vec2 GetRoomNodeScreenPos(int64_t nodeId) const;
    Ref<RoomNode> TapTest(Vec2 screenPos) const;

    void SetItem(int64_t nodeId, const std::string& itemId, bool change, bool firstShowUp);  // only shows it
    void SetSelectedItem(int64_t nodeId, const std::string& itemId);                         // only saves it
    void BuyItem(int64_t nodeId, const std::string& itemId);                                 // the caller pays
    void AutoInstallNode(const std::string& additionNodes);

    void UpdateNodeIfParentIs(int64_t nodeId, bool setEffectSprite);
    void ChangeAlongWithNodeGraphic(int64_t nodeId);
    void CheckTriggeredSubPart();
    void HideNode(int64_t nodeId);  // hides those that this one replaces
    void StartNormalAnimateOtherNodes(int64_t nodeId);
    void StartAnimateOtherNodes(int64_t nodeId);

    // --- The view ---------------------------------------------------------------------------------------------------
    Ref<::Camera> Camera;  // the main one, from the time that it is shown
    void FocusOn(RoomNode& node);
    void FocusOff();
    void FitToScreen();                                // all of the room, at once
    Vec2 ConvertOffsetToScreenPos(Vec2 offset) const;  // for the view that the camera has, or is on its way to

    // --- Shows. Their ends aren't told once the room has been left ---------------------------------------------------
    void ShowDirtyStuff(bool show);
    void ExecuteClean(Action callback);
    void ManualExecuteClean(Action callback);  // brings the dirt back first
    void ShowBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd);
    void ToOriginDisplayState();
    void ExecuteRoomCompleteShow(Action callback);
    void ManaulExecuteRoomCompleteShow(Action callback);  // without noting that it has been held

private:
    void InitCamera();
    void MoveCamera(Vec3 position, float halfHeight);
    void InitNodes();
    void InitItemFromStorage();
    Nodes NodesHiddenBy(const RoomNode& node) const;
    Routine StartCompleteTimeLine(Nodes nodes, Action callback);

    int _roomId, _roomResId;
    RoomType _roomType;
    Gameplay::RoomData _data;
    std::unique_ptr<RoomGraphic> _graphic;
    std::vector<std::unique_ptr<RoomNode>> _nodes;
    float _cameraOrthographicSize = 0;  // that shows the whole room
    Vec2 _centerPosition;               // what is in the middle of the screen
};
