#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

namespace engine {
class Material;
}

class BaseEquipmentData;

// The texts, pictures and effects of helmets, gloves, shoes and jerseys: Tuning::equipmentTuning().
class EquipmentTuning : public Asset {
public:
    struct SerializableEquipment {
        // Empty when the item names none.
        Ref<Material> equipmentMaterial() const;

        std::string id;
        // Both are terms. The description has a place for the effect's strength.
        std::string Name;
        std::string Description;
        std::string cardSpriteSmall;
        std::string _equipmentMaterial;
        // For the default body, then for the female one.
        std::vector<Ref<Material>> jerseyMaterials;
        Ref<BaseEquipmentData> equipmentData;

        BOOST_DESCRIBE_CLASS(SerializableEquipment, (),
                             (id, Name, Description, cardSpriteSmall, _equipmentMaterial, jerseyMaterials,
                              equipmentData),
                             (), ())
    };

    struct SerializableEquipmentRarity {
        std::string cardBGSpriteSmall;

        BOOST_DESCRIBE_CLASS(SerializableEquipmentRarity, (), (cardBGSpriteSmall), (), ())
    };

    void OnLoaded() override;

    // Throws vtKeyNotFoundException for an unknown id.
    const SerializableEquipment& GetEquipmentById(const std::string& id) const { return *m_ById.At(id); }
    // Helmets, gloves, shoes, jerseys.
    std::vector<std::string> GetAllEquipment() const { return m_ById.Keys(); }

    std::vector<SerializableEquipment> Helmets, Gloves, Jerseys, Shoes;
    // By the rarity's number.
    std::vector<SerializableEquipmentRarity> RarityBGSprites;
    int worldDetailsMaxVisibleDivision = 0;

private:
    vtDictionary<std::string, const SerializableEquipment*> m_ById;

    BOOST_DESCRIBE_CLASS(EquipmentTuning, (Asset),
                         (Helmets, Gloves, Jerseys, Shoes, RarityBGSprites, worldDetailsMaxVisibleDivision), (), ())
};
