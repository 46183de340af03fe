#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Animator;
class Room;

// What is seen of a room besides its furniture: the background, the dirt and its cleaning, and the plan.
class RoomGraphic : public Object {
public:
    explicit RoomGraphic(Room& room);
    ~RoomGraphic() override;
    void Dispose();  // the room is left, and the game goes on

    Ref<Node> Transform() const { return _root; }
    bool IsReady() const { return bool(_background); }
    static SpritePtr GetRoomBluePrintSprite(int roomResId);

    void InitDirtyStuff(bool show);
    void ShowDirtyStuffRoot(bool show);
    void ExecuteCleanEffect(Action onEnd);  // ends with the plan

    // The plan stays until it is tapped; or, when onAppear has stopped its animator, until that runs again.
    void ShowRoomBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd);

private:
    Routine ShowBluePrint(Delegate<void(Animator&)> onAppear, Action onEnd);
    void MakeBluePrint();
    void OnCleaned(const Action& onEnd);

    Room& _room;
    std::string _backgroundPath;
    Ref<Node> _root, _background, _cleanRoot, _bluePrint;
    bool _isBluePrintTapped = false;
};
