#pragma once
#include "events/passes/views/track/BPComItem.h"
#include "ui/lists/TableView.h"

// The cells of the track, one kind for each kind of route. They begin with what the player has seen last.
namespace BattlePass {

class BPCellBase : public VariVovir::TableViewCell {
public:
    void Init(int index, BattlePassModel& model);
    virtual Routine OnStatusChangeToGolden() { co_return; }
    virtual Routine OnStatusChangeByLevel() { co_return; }

protected:
    virtual void AddWidgets() = 0;  // once
    virtual void Show() {}

    Ref<BattlePassModel> _model;
    Row<BPRoute> _route;
};

// Names the two tracks, and sells the golden one.
class BPCellHead : public BPCellBase {
    void AddWidgets() override;
};

class BPCellLevel : public BPCellBase {
public:
    static const char* PathOf(BpStatus track);  // of that reward, in its template
    BPComItem& GetItem(BpStatus track) const { return *Host().Get<BPComItem>(PathOf(track)); }
    Routine OnStatusChangeToGolden() override { return GetItem(BpStatus::Golden).OnStatusChangeToGolden(); }
    Routine OnStatusChangeByLevel() override;

private:
    void AddWidgets() override;
    void Show() override;
    void UpdateInfo(bool viewed);
};

// What is earned beyond the last level.
class BPCellChest : public BPCellBase {
public:
    void GetReward() { _item->GetReward(false); }
    Routine OnStatusChangeToGolden() override;
    Routine OnStatusChangeByLevel() override { return _item->OnStatusChangeByLevel(); }

private:
    void AddWidgets() override;
    void Show() override;

    Ref<BPComItem> _item;
    Ref<Node> _buyGolden;
};

}  // namespace BattlePass
