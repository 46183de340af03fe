#pragma once
#include "level/actors/Character.h"

// What a guest has built in the snow house: it walks off by itself, also when the level is over.
class SnowMan : public Character {
public:
    static Ref<SnowMan> Create(int point, float speed);  // none without its template
    void Init() override;
    void Recycle() override;

private:
    void AddEventListener() override;
    void OnHotelLevelPause() { SetPause(!_isForceExit); }
    void OnHotelLevelResume() { SetPause(false); }
    void OnGameEnd();

    bool _isForceExit = false;
};
