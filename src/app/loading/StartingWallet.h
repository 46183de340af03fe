#pragma once

// What each player begins with.
void GrantStartingWallet();
