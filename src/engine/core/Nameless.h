#pragma once

// Stands for the name of what is there only to enter itself in a table. The files of a folder are compiled as one, so
// such names would otherwise meet:
//   static const Registered<StartStep> NAMELESS{{"CoinModel", &InitCoins}};
#define NAMELESS NAMELESS_NUMBER(__COUNTER__)
#define NAMELESS_NUMBER(number) NAMELESS_JOINED(number)
#define NAMELESS_JOINED(number) s_nameless##number [[maybe_unused]]
