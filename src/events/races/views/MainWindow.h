#pragma once
#include "events/common/views/EventWindow.h"
#include "events/races/Model.h"

namespace Race {

// One racer in the main window. It lives as long as that racer's day.
class RacerRow : public Component {
public:
    static constexpr float MoveSeconds = 1, FinishSeconds = 0.5f;

    RacerRow(Model& race, Racer racer) : _race(race), _racer(std::move(racer)) {}
    virtual void UpdateData(bool isFirst) = 0;  // moves on from the score that was shown last

protected:
    int Total() const { return _race.Storage().TotalCompletcOunt; }
    float PartOfTheWay(int score) const { return Total() > 0 ? float(score) / float(Total()) : 0; }
    bool IsAtGoal() const { return _racer->CompleteCount >= Total(); }
    bool HasGained() const { return _racer->CompleteCount > _racer->LastCompleteCount; }
    std::string RacerName() const;

    Model& _race;
    Racer _racer;
};

// What the main windows of both races do: a row for each racer, a banner and a card that name the day's race, and the
// chests that are due, one after the other, once the player's row has moved.
class MainWindow : public Activity::EventWindow {
public:
    static void ShowContents(const RaceChest& chest, Node& at);  // in a bubble, for a moment

protected:
    explicit MainWindow(Model& race) : EventWindow(race), _race(race) {}

    virtual RacerRow& AddRow(Node& node, Racer racer) = 0;
    virtual void ShowDay() = 0;               // when it opens, and when another day begins under it
    virtual void ShowChests() {}              // after each change of the standings, and after a claim
    virtual void PlayHalfWay(const char*) {}  // a state of that chest, before it is shown large
    virtual Routine PresentResult() = 0;

    void Bind() override;
    void Show(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void ShowTexts();
    Routine NoteCardSeen();  // the card introduces each day's race once
    Node& Card() const { return *FindObj("Root/DivisionContent"); }

    Model& _race;

private:
    void OnAppeared() override;
    void OnEventEnd() override { Leave(); }
    void Leave();
    void BeginDay();
    void BuildRows();
    void FollowRace();
    void OnRanked();
    void ShowDivision();
    void ClaimWhatIsDue();
    Routine Claim();
    void OnPlay();
    void OnHelp();

    std::shared_ptr<RaceAISystem> _shownDay;
    std::vector<Ref<RacerRow>> _rows;
    RoutineHandle _claim;
    bool _hasAppeared = false;
};

}  // namespace Race
