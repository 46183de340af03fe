#pragma once

// The scenes that the game as a whole can be in. Events and saved values hold the numbers.
enum class SceneType {
    Non = 0,
    Login = 1,
    Loading = 2,
    Home = 3,
    HotelGame = 4,
    Chapter = 5,
    Halloween2022 = 6,
    Fish = 7,
    SaveDog = 8,
};
const char* ToText(SceneType type);
