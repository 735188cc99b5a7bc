#pragma once

#include "client/match/engine/DoorChance.h"
#include "client/match/engine/cards/CardUpgrades.h"
#include "engine/core/Object.h"

#include <optional>

namespace engine {
class Material;
class Mesh;
class Sprite;
} // namespace engine

class AbilityData;
class PitchData;

// What the client draws and simulates of every player card: Tuning::cards(). Rarity, cost and upgrades' prices belong
// to the rules. Every look-up by id but GetCardName throws vtKeyNotFoundException for an unknown card.
class CardTuning : public Asset {
public:
    struct PitchingAttributes {
        NumericUpgrade pitchEffectiveness;
        Ref<PitchData> pitch;
        // The name of this pitch among the card's stats; when empty, the pitch's own.
        std::string id;

        BOOST_DESCRIBE_CLASS(PitchingAttributes, (), (pitchEffectiveness, pitch, id), (), ())
    };

    struct BattingAttributes {
        SerializableDoorChanceList doorChances;
        // In percent of the way from the match's smallest door to its largest.
        NumericUpgrade hitDoorSize;

        BOOST_DESCRIBE_CLASS(BattingAttributes, (), (doorChances, hitDoorSize), (), ())
    };

    struct FieldingAttributes {
        // In percent of the way from the match's smallest fielder to its largest.
        NumericUpgrade fielderSizePercentage;

        BOOST_DESCRIBE_CLASS(FieldingAttributes, (), (fielderSizePercentage), (), ())
    };

    struct SerializableCard {
        std::string id;
        // Notes for designers. Players see the term of GetCardName.
        std::string cardName = "Card Name";
        std::string description;
        bool isCardReadyForGame = true;
        bool leftHanded = false;
        Ref<Sprite> cardSpriteSAO;
        Ref<Sprite> cardSpriteSmall;
        std::string cardSprite;
        std::string headMesh;
        std::string bodyMesh;
        std::string headMaterial;
        std::vector<PitchingAttributes> pitchingAttributes;
        BattingAttributes battingAttributes;
        FieldingAttributes fieldingAttributes;
        Ref<AbilityData> abilityData;
        NumericUpgrade abilityProcPercentage;
        bool hideHelmet = false;
        std::optional<CardUpgrades> upgrades;

        BOOST_DESCRIBE_CLASS(SerializableCard, (),
                             (id, cardName, description, isCardReadyForGame, leftHanded, cardSpriteSAO, cardSpriteSmall,
                              cardSprite, headMesh, bodyMesh, headMaterial, pitchingAttributes, battingAttributes,
                              fieldingAttributes, abilityData, abilityProcPercentage, hideHelmet),
                             (), ())
    };

    void OnLoaded() override;

    // By field position, then as the designers listed them.
    const std::vector<std::string>& GetAllCards() const { return m_AllCards; }
    int CardsCount() const { return static_cast<int>(m_AllCards.size()); }

    // The term, not the text.
    static std::string GetCardName(const std::string& id);
    const std::string& GetCardDescription(const std::string& id) const { return Card(id).description; }
    bool IsCardReadyForGame(const std::string& id) const { return Card(id).isCardReadyForGame; }
    bool IsCardLeftHanded(const std::string& id) const { return Card(id).leftHanded; }
    bool hideHelmet(const std::string& id) const { return Card(id).hideHelmet; }

    const std::string& GetCardSpriteName(const std::string& id) const { return Card(id).cardSprite; }
    Ref<Sprite> GetCardSpriteSmall(const std::string& id) const;
    // For special offers; the small portrait when the card has none of its own.
    Ref<Sprite> GetCardSpriteSAO(const std::string& id) const;

    // Each is empty when the card names none, or when its set holds no such part.
    Ref<Mesh> GetHeadMesh(const std::string& id) const;
    Ref<Mesh> GetHatMesh(const std::string& id) const;
    Ref<Mesh> GetHelmetMesh(const std::string& id) const;
    Ref<Mesh> GetGloveMesh(const std::string& id) const;
    Ref<Mesh> GetBodyMesh(const std::string& id) const;
    Ref<Material> GetHeadMaterial(const std::string& id) const;
    const std::string& GetBodyMeshName(const std::string& id) const { return Card(id).bodyMesh; }

    Ref<AbilityData> GetAbilityData(const std::string& id) const;
    const NumericUpgrade& GetAbilityUpgrades(const std::string& id) const { return Card(id).abilityProcPercentage; }
    float GetAbilityProcChance(const std::string& id, int level) const;

    float GetHitDoorSize(const std::string& id, int level) const;
    const SerializableDoorChanceList& GetDoorChanceList(const std::string& id) const;
    float GetFielderSizePercentage(const std::string& id, int level) const;

    const std::vector<PitchingAttributes>& GetPitchingAttributes(const std::string& id) const;
    int GetPitchesCount(const std::string& id) const;
    Ref<PitchData> GetPitchByIndex(const std::string& id, int index) const;
    std::vector<Ref<PitchData>> GetPitchesData(const std::string& id) const;
    float GetPitchEffectivenessByIndex(const std::string& id, int level, int index) const;
    std::vector<float> GetEffectivenessValues(const std::string& id, int level) const;

    // One stat for each pitch, "Batting" and "Fielding", as far as the card has them.
    const CardUpgrades& GetCardUpgrades(const std::string& id);

    std::vector<SerializableCard> pitcher, catcher, firstbase, secondbase, thirdbase, shortstop, leftfield, centerfield,
        rightfield, designatedhitter;

private:
    const SerializableCard& Card(const std::string& id) const { return *m_ById.At(id); }

    vtDictionary<std::string, SerializableCard*> m_ById;
    std::vector<std::string> m_AllCards;

    BOOST_DESCRIBE_CLASS(CardTuning, (Asset),
                         (pitcher, catcher, firstbase, secondbase, thirdbase, shortstop, leftfield, centerfield,
                          rightfield, designatedhitter),
                         (), ())
};
