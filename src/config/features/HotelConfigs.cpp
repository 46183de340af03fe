#include "config/features/HotelConfigs.h"

#include "app/core/StartStep.h"

static const Registered<StartStep> NAMELESS{
    {"Tamberlo.Config.Pet.PetConfigManager", [] { Tamberlo::Config::Pet::PetConfigManager::Instance().InitConfig(); }}};
