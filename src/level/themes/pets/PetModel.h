#pragma once
#include <map>

#include "app/core/Manager.h"
#include "config/features/HotelConfigs.h"
#include "engine/draw/Sprite.h"

// The tables and pictures of pets.
class PetModel : public Manager<PetModel> {
public:
    static constexpr const char* TypeName = "PetModel";
    static constexpr const char* AtlasPath = "HotelMap24Atlas/HotelMap24Atlas";
    static constexpr const char* TemplateFolder = "UI/TarvikMaps/Map24/";  // of their bodies and effects
    using PetConfig = Tamberlo::Config::Pet::PetConfig;
    using PetEffect = Tamberlo::Config::Pet::PetEffect;

    void InitEffect();  // once the tables are read
    Row<PetEffect> EffectGet(const std::string& effectId) const;
    Row<PetConfig> GetPetConfig(int petId) const;
    Row<PetConfig> DrawFromGroup(int groupId) const;  // of the present hotel; none from an empty one
    static SpritePtr GetSprite(std::string_view spriteName);

private:
    std::map<std::string, Row<PetEffect>> _petEffect;
};
