#pragma once
#include "TestGame.h"
#include "config/core/HotelConfigManager.h"
#include "debug/StraightToLevel.h"
#include "level/ClientMgr.h"
#include "player/progress/HotelMapModel.h"

// The player stands before that level, on its map, without having played the ones before.
inline void StandAt(int levelId) {
    HotelMapModel::Instance().UnlockMap(levelId / 1000);
    HotelMapModel::Instance().StorageLevelId(levelId / 1000, levelId);
    ClientMgr::Instance().SetCurLevelId(levelId);
    StraightToLevel::MoveInto(levelId / 1000);
}

// Writes down the events of some names on the main bus: "CHANGE_ITEM 601 2 2".
class Heard : public Object {
public:
    Heard(TestGame& game, std::initializer_list<const char*> names) : _game(game) {
        for (const char* name : names) EventDispatcher::Instance().AddEventListener(name, {this, &Heard::Note});
    }
    std::string Take() {  // all since it was last asked, with commas between them
        _game.Frames(1);
        return std::exchange(_text, "");
    }

private:
    void Note(const BaseEvent& event) {
        _text += (_text.empty() ? "" : ", ") + event.Type;
        for (const Value& value : event.Datas) _text += ' ' + value.ToText();
    }

    TestGame& _game;
    std::string _text;
};
