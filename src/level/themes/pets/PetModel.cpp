/*
 * Loads the pet tables at the start of the program and answers look-ups in them: an effect by its
 * status, a pet by its id, or a random pet of a group. InitPets has to read the tables before
 * InitEffect indexes their rows. Look-ups for effects and groups give null when nothing fits.
 */
#include "level/themes/pets/PetModel.h"

#include "app/core/StartStep.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/AnyOf.h"

using Tamberlo::Config::Pet::PetConfigManager;

static void InitPets() {
    PetConfigManager::Instance().InitConfig();
    PetModel::Instance().InitEffect();
}

static const Registered<StartStep> NAMELESS{{"Tamberlo.Config.Pet.PetConfigManager", InitPets}};

void PetModel::InitEffect() {
    _petEffect.clear();
    for (const Row<PetEffect>& effect : PetConfigManager::Instance().PetEffectList) {
        // A row without a status can't be asked for and is left out. Of two rows with the same
        // status the later one holds.
        if (!effect->Status.empty()) _petEffect[effect->Status] = effect;
    }
}

Row<PetModel::PetEffect> PetModel::EffectGet(const std::string& effectId) const {
    auto found = _petEffect.find(effectId);
    return found == _petEffect.end() ? nullptr : found->second;
}

Row<PetModel::PetConfig> PetModel::GetPetConfig(int petId) const {
    return PetConfigManager::Instance().PetConfigList.First(&PetConfig::Id, petId);
}

Row<PetModel::PetConfig> PetModel::DrawFromGroup(int groupId) const {
    auto group = HotelConfigManager::Instance().GetPetGroupConfigById(groupId);
    // AnyOf needs at least one id to draw from.
    if (!group || group->PetIdGroup.empty()) return nullptr;
    return GetPetConfig(AnyOf(group->PetIdGroup));
}

SpritePtr PetModel::GetSprite(std::string_view spriteName) {
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite(AtlasPath, spriteName);
}
