#pragma once
#include <memory>

#include "engine/scene/Node.h"

class HotelBaseComponent;
class HotelMapAppendObject;
class OssaController;

// Moves a prop of the map along with the work of the facility that owns it. It changes nothing of that work.
class MapAppendControllerBase : public Object {
public:
    // Once all facilities are there. Null, with an error, for a marker of no known kind.
    static std::unique_ptr<MapAppendControllerBase> CreateController(const HotelMapAppendObject& marker,
                                                                     HotelBaseComponent& owner);

    virtual void OnReset() {}
    virtual void OnPause();
    virtual void OnResume();
    virtual void OnShowUpgradeAnim() {}
    virtual void OnUpgarde() {}
    virtual void OnWorkStart() {}
    virtual void OnWorkDone() {}

protected:
    MapAppendControllerBase(Node& prop, HotelBaseComponent& owner, std::string_view figurePath = "Root");
    void Loop(const std::string& animation);  // if it has a figure

    HotelBaseComponent& _owner;
    Ref<OssaController> _figure;
};
