#pragma once
#include "meta/present/Rewards.h"

// Grants what a paid bundle holds, tells analytics of each item as that bag's, and flies it all to its counters.
void GrantBag(int bagId, const Rewards::Items& items);
