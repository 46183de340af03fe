#pragma once

// Reminds players of the hotel while the game isn't running.
class NotificationManager {
public:
    static void PushLocalNotifications();  // for the time to come, in place of those before
    static void ClearNotifications();
};
