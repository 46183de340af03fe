/*
 * Registers a start step that loads the pet tables from Path, since it passes no event text.
 */
#include "config/features/HotelConfigs.h"

#include "app/core/StartStep.h"
#include "engine/core/Log.h"

static void InitPets() {
    Tamberlo::Config::Pet::PetConfigManager::Instance().InitConfig();
    NOT_BUILT("pets: PetModel::InitEffect, after their tables");
}

static const Registered<StartStep> NAMELESS{{"Tamberlo.Config.Pet.PetConfigManager", InitPets}};
