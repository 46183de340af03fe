#pragma once
#include <array>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Animator;
class Image;

// The clock of a needs bubble, a guest's or a facility's: it shows what is wanted, and how patience runs out through a
// green, a yellow and a red phase. It sits on the root of the bubble and decides nothing about orders.
class PatienceTimer : public Component {
public:
    static constexpr const char* BubblePath = "UI/HotelUI/NeedsIndicator";
    static constexpr int MaxPatience = 3;

    // Readies a bubble, new or used before: all its parts are hidden, and it has a timer that knows nothing of the
    // past.
    static PatienceTimer& Attach(Node& bubble);

    std::vector<float> PatienceList;  // seconds of each phase, green first; the last one stands for those missing
    Delegate<void(int before)> OnChangePatience;  // after each change, that of a start too

    // The extra seconds lengthen the green phase alone. Patience below 1 or above the most counts as that.
    void Start(const SpritePtr& wish, float extraSeconds, int patience = MaxPatience);
    void Advance(float seconds);  // when patience reaches 0 it stops running, and it is for the owner to RunOut
    void TurnGolden();            // patience stands still until the next start
    void ChangePatience(int patience);
    void Stop(Action whenGone = nullptr);  // served: the bubble pops away. No call if it starts again before.
    void RunOut();                         // missed: it turns grey and angry, and goes
    void HideTimers();
    void HideAll();  // stops, and hides every part of the bubble

    bool IsRunning() const { return _running; }
    int Patience() const { return _patience; }
    float RunTime() const { return _runTime; }  // of this phase
    float ExtraSeconds() const { return _extraSeconds; }

    SpritePtr Wish() const;
    void SetWish(const SpritePtr& wish);

    // Those who wait behind another have a small timer without a picture, under the other bubbles.
    bool IsMini() const { return _mini; }
    void SetMini(bool mini);  // one that shows changes at once
    bool ShowsMiniTimer() const { return _small.Root->IsOn(); }
    void SetSibling(bool last);  // over the other bubbles, or under them

    void ShowPart(std::string_view path, bool shown);  // such as "Timer/Happy"

private:
    enum Bar : uint8_t { Gray, Red, Yellow, Green, BarCount };  // by patience
    struct Dial {
        Ref<Node> Root;
        Ref<Animator> Motion;
        std::array<Ref<Node>, BarCount> Bars;
        std::array<Ref<Image>, BarCount> Fills;
    };

    static Dial FindDial(Ref<Node> root);
    Dial& Shown() { return ShowsMiniTimer() ? _small : _full; }
    void SetGreenLook(const char* full, const char* small);
    void ShowDial();
    void HideOrderMarks();
    void ShowBar(Bar shown);
    void ShowProgress(float progress);
    void ShowRing(bool shown);  // the grey bar's; without it, that shows the angry face
    void Blink(float seconds);
    void EndStop();
    float PhaseLength() const;

    Dial _full, _small;
    Ref<Image> _wish;
    Action _whenGone;
    int _patience = MaxPatience;
    float _runTime = 0, _extraSeconds = 0, _blinkWait = 0;
    bool _running = false, _golden = false, _mini = false, _blinkRed = true;
};
