#pragma once

// What each player begins with. The game's tables must be there.
void GrantStartingWallet();
