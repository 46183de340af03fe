#include "config/features/HotelConfigs.h"

#include "app/core/StartStep.h"

static const Registered<StartStep> s_pets{
    {"Tamberlo.Config.Pet.PetConfigManager", [] { Tamberlo::Config::Pet::PetConfigManager::Instance().InitConfig(); }}};
