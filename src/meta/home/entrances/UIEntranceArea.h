#pragma once
#include <set>
#include <string>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/ui/Controls.h"
#include "player/progress/ControlCenterModel.h"

// A button that is on the screen.
struct UIEntranceEntity {
    std::string t;
    int uid = 0;
    Ref<Node> rt;
    Row<ControlCenterModel::MainUIEntrance> cfg;
};

// A column of entrances that scrolls, the highest order on top. It asks which are to be there only when it is told to.
class UIEntranceArea : public Component {
public:
    virtual void Init(int areaId);
    int AreaId() const { return _areaId; }
    void SetScrollable(bool scrollable);

    void UpdateButtons();
    void UpdateButton(const std::string& id);
    void RemoveEntrance(int uid);

    std::vector<Ref<Node>> GetEntrances(const std::string& id) const;  // the oldest first
    std::vector<Ref<Node>> ShownButtons() const;                       // without those that hide themselves
    int GetUIEntranceCount() const { return int(ShownButtons().size()); }

protected:
    virtual void SortButtons();
    virtual void UpdateArrows();
    std::vector<UIEntranceEntity> SortUIEntranceEntities() const;  // the highest order first
    void SortPos(const std::vector<UIEntranceEntity>& entities);
    bool AnyRed() const { return !_reds.empty(); }
    static void Listen(std::string_view name, EventListener listener) {
        EventDispatcher::Instance().AddEventListener(name, std::move(listener));
    }

    Ref<ScrollRect> _scroll;

private:
    void CreateEntrance(const ControlCenterModel::EntranceInfo& info);
    void SetRed(const std::string& id, bool isLit);
    void ShowArrow(std::string_view path, bool isShown, bool hidesRed);

    void OnEntranceUpdate(const BaseEvent& event);
    void OnChildGroupRedUpdate(const BaseEvent& event);
    void OnRefreshMergeEntranceState(const BaseEvent& event);
    void OnSpecialOfferDestroy(const BaseEvent& event);

    int _areaId = 0;
    std::vector<UIEntranceEntity> _entrances;
    std::set<std::string> _reds;  // entrances whose point is lit
};
