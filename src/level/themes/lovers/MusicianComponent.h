#pragma once
#include "engine/motion/Tween.h"
#include "level/facilities/HotelBaseComponent.h"

class Musician;

// Where the musician waits. When the lovers ask for him, staff sends him from here to their table; he plays for a while
// and comes back.
class MusicianComponent : public HotelBaseComponent {
public:
    MusicianComponent();
    ~MusicianComponent() override;
    void Init(HotelComponentData data) override;
    void Reset() override;

    void BackToPlace();
    void OnMusicianInPlace();

    Ref<Musician> TheMusician;
    bool IsMusicianInPlace = false, IsMusicianBacking = false;
    int MusicianPlayPoint = 0;
    Tween KeepActionTween;  // ends the performance; it is the musician's, and so pauses with him

private:
    void OnUpgrade() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;

    static bool IsAskedFor();
    void SendMusician(int point, Action arrived);
    void BeginPerformance();
    void EndPerformance();
};
