#pragma once
#include <string>

#include "events/common/views/EventWindow.h"
#include "services/leaderboard/window/UIEntryRewardCell.h"
#include "ui/lists/RankedList.h"

namespace Activity {

// An entry of a board, as its row shows it.
struct BoardEntry {
    bool IsOwn = false;
    int Rank = 0, Score = 0;
    std::string Name;
    int PortraitId = 0, FrameId = 0;
};

// A row of an event's board: rank, head, name, points, and the chest of that rank.
class BoardRow : public RankedCell {
public:
    // Names of children of "Item", which differ from event to event.
    BoardRow(const char* rankLabel, const char* head) : _rankLabel(rankLabel), _head(head) {}

    void CloseTip() { _chest->ResetState(); }
    void OnCreated() override;
    void OnUpdate(int startIndex, int targetIndex, float seconds) override;
    void ShowComplete() override;

protected:
    void ShowEntry(const BoardEntry& entry);

    Ref<Node> _item;
    Ref<Leaderboard::UIEntryRewardCell> _chest;

private:
    void Sparkle() { _arrival->SetActive(true); }

    const char *_rankLabel, *_head;
    Ref<Node> _arrival;
    Ref<Label> _rank;
};

// The window of an event's board. The player's row moves from where they saw it last, and what they have earned there
// is paid; only then can it be closed.
class BoardWindow : public EventWindow, private RankAdaptor {
public:
    Ref<Node> GetCloseBtn() const { return FindObj("Root/CloseButton"); }

protected:
    // At each open, when the rows are those that the player has seen last. The template belongs to the event.
    template <class Row>
    void ShowBoard(const std::string& rowTemplate) {
        constexpr float rowGap = 5;
        if (!_list) {
            _list = FindObj("Root/RankList")->Add<RankedList>();
            _list->Init<Row>(*this, LoadRow(rowTemplate), rowGap);
            _list->Table().Scroll().Changed.Add({this, &BoardWindow::CloseTips});
        }
        ShowOwnRow();
    }
    RankedList& List() const { return *_list; }

    virtual int CurrentIndex() const = 0;  // where the player's row belongs now
    virtual void AcceptRank() = 0;         // it has got there: the rows are those of now
    virtual Routine PayRewards() = 0;
    virtual void OnPresented() {}  // the player can leave

    void OnAppeared() override { StartRoutine(Present()); }
    void OnClose() override;
    void OnEventEnd() override;

private:
    static TemplatePtr LoadRow(const std::string& path);
    void ShowOwnRow();
    void CloseTips();
    Routine Present();
    Routine MoveOwnRow();

    Ref<RankedList> _list;
};

}  // namespace Activity
