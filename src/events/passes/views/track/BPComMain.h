#pragma once
#include <map>

#include "engine/content/Template.h"
#include "events/passes/views/track/BPCells.h"
#include "events/passes/views/track/BPComBars.h"

namespace BattlePass {

// What a guide may point at.
enum class GuideShowType {
    FirstFashion,
    FirstPet,
    FirstPortrait,
    LastFashion,
    FirstCell,
    HelpButton,
    StartButton,
    RankButton
};

// The two tracks of rewards. It shows what the player has seen last, plays what has happened since, stores that as
// seen, opens the chests beyond the last level, and raises BattlePassOnViewed.
class BPComMain : public PassWidget {
public:
    using PassWidget::PassWidget;

    void UpdateState();  // while it plays, the next showing waits for the end
    void SetLevelPos(int level, float seconds = 0);

    // Scrolls to that reward, and answers where in the world it will come to rest.
    Vec2 DoGuide(GuideShowType what);
    // For a guide that asks each frame: begins the scrolling, and answers none until the reward has arrived.
    Ref<Node> GuideWaitForShow(GuideShowType what);
    void GuideClear();

private:
    void OnCreate() override;
    void OnDisable() override { _isStale = false; }
    float LoadTemplet(RouteType kind);  // answers its width
    float SizeOfIndex(int index);
    Ref<VariVovir::TableViewCell> CellOfIndex(int index);
    template <class Cell = BPCellBase>
    Ref<Cell> ShownCell(int index) const {
        return dynamic_cast<Cell*>(_table->GetCell(index).Get());
    }

    Routine PlayChanges();
    Routine PlayGolden();
    Routine PlayLevels();
    Routine OpenChests();
    RoutePlace PlaceOf(GuideShowType what) const;
    Routine ScrollForGuide(RoutePlace place);

    Ref<VariVovir::TableView> _table;
    Ref<BPComProgress> _bar;
    Ref<BPComLine> _line;
    std::map<RouteType, TemplatePtr> _templets;
    CellWidths _widths;

    RoutineHandle _playing;
    bool _isStale = false;  // more has changed while it played
    bool _isGuiding = false;
    Ref<Node> _guideTarget;
};

}  // namespace BattlePass
