#pragma once
#include <string>

#include "app/core/Registered.h"
#include "engine/core/Object.h"
#include "engine/draw/Sprite.h"

class Node;
class UIMainGroupController;

// What features add to the home screen, each from its own file.

// The buttons that the home screen has for features. One that no feature answers for is hidden.
enum class HomeSlot {
    Postcards,
    Exhibition,
    ChallengeCup,
    ChallengeCupShow,  // only in the cup's room
    CustomGuest,
    FishPool,
    Leaderboard,
    SaveDog,
    Head,        // the player's portrait, with the children HeadImage and FrameImage
    DailyBonus,  // this and the rest: in the menu
    Mail,
    Invite,
    SocialLogin,
    Count,
};

//   static const Registered<HomeButton> NAMELESS{{HomeSlot::Mail, &IsMailOpen, &OpenMailbox}};
struct HomeButton {
    HomeSlot Slot;
    bool (*IsOpen)();  // to the player; in which scenes and modes it shows is up to the home screen
    void (*OnClick)();
    void (*Dress)(Node& button) = nullptr;  // whenever it is refreshed and shown

    static const HomeButton* Find(HomeSlot slot);
};

// A feature that has something to do at the home screen: asks the server for news, lets a bubble fly by.
struct HomeListener {
    using Call = void (*)(UIMainGroupController& screen);
    Call OnCreate = nullptr;
    Call OnOpen = nullptr;
    Call OnRefresh = nullptr;    // its buttons have been chosen anew
    Call OnEntrances = nullptr;  // it is time to look which entrances there are

    static void Tell(Call HomeListener::* what, UIMainGroupController& screen);
};

// What a live event pays for the next level, shown on the play button. The lowest order that has a picture is shown.
struct PlayButtonIcon {
    int Order = 0;
    SpritePtr (*ForThisLevel)();              // none while it pays nothing
    SpritePtr (*ForLatestLevel)() = nullptr;  // on the button of the map, while the player is in an older hotel
};

// A feature that may take the player elsewhere as soon as the room at home is ready; true when it has.
struct HomeDetour {
    bool (*TryTake)();
};

// The challenge cup, as far as the home screen shows it.
struct CupAtHome {
    bool (*IsEnabled)();
    void (*Enter)();        // its room
    void (*OnRoomReady)();  // the player stands in it
    void (*Leave)();
    std::string (*RoomName)();  // a text's key
    int (*MapToAnnounce)();     // that of today, while it has been entered and has cups left to win; else 0

    static const CupAtHome* Find();  // none while there is no cup
    static void ReturnToMainGame();  // for whoever leads the player away; does nothing outside of the cup
};
