#pragma once

// Reminds players of the hotel while the game isn't running, and now and then asks those who have switched that off to
// allow it.
class NotificationManager {
public:
    static void PushLocalNotifications();  // for the time to come; each takes the place of the one with its id
    static void ClearNotifications();      // those on display
    static void DebugPush() { PushLocalNotifications(); }

    static bool TryPopOpenNotifyGuide();  // true: it was due, and is open
    static bool OpenGuideUi();
    static bool IsLoginUIOpenedToday();  // the guide
};
