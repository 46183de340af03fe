#include "services/notifications/NotificationManager.h"

#include "engine/core/Log.h"

static void SayNotBuilt() { NOT_BUILT("notifications while the game isn't running"); }

void NotificationManager::PushLocalNotifications() { SayNotBuilt(); }
void NotificationManager::ClearNotifications() { SayNotBuilt(); }
