#pragma once

// The kinds of staff. A facility names those that may work it.
enum class EmployeeType { NONE = -1, WAITER, RECEPTIONIST, MUSICIAN, CLEANERROBOT, MAGICBROOM, WITCH, CYBERROBOT };

// Why a job can't be done, as the bubble over an employee tells it.
enum class ThinkType { Busy, InAutoProduction, NeedGoods, NeedService, NeedCharge, NeedMagicService, NeedFullWaterVat };

enum class EffectType { Accelerate };

enum class HandType { LeftHand, RithtHand, AnyOne };

const char* ToString(EmployeeType type);
