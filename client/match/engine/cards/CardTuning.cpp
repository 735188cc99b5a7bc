/*
 * Indexes the cards of ten position lists by id and answers questions about one card: its
 * pictures, meshes, pitches and the numbers that depend on its level. OnLoaded has to run before
 * any look-up by id, because it fills the index behind them. That index holds pointers into the
 * public position lists, so adding to or replacing a list afterwards calls for another OnLoaded.
 * Values by level come from the card's NumericUpgrade tables. The set of named stats is built on
 * first request and then kept in the card itself.
 */
#include "client/match/engine/cards/CardTuning.h"

#include "client/match/engine/abilities/AbilityData.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/startup/AssetBundleLoader.h"
#include "client/ui/framework/NamedAssets.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Sprite.h"

REGISTER_CLASS(CardTuning);

namespace {

// Takes the first mesh of the set whose name contains the part as written or in lower case, so
// "Head" also finds a mesh named "x_head". When several match, the order of LoadAll decides.
Ref<Mesh> FindPart(const std::string& meshSet, std::string_view part)
{
    if (meshSet.empty())
        return nullptr;
    for (const Ref<Mesh>& mesh : AssetBundleLoader::LoadAll<Mesh>(meshSet))
        if (ContainsText(mesh->Name(), part) || ContainsText(mesh->Name(), ToLower(part)))
            return mesh;
    return nullptr;
}

// The card can't be const here: AddStat writes a name and a format into the card's own tables
// before it copies them.
CardUpgrades UpgradesOf(CardTuning::SerializableCard& card)
{
    CardUpgrades upgrades;
    // The pitch is read only when the entry has no id of its own, so such an entry must have its
    // pitch set. Two tables with data under one name make AddStat throw.
    for (auto& [effectiveness, pitch, id] : card.pitchingAttributes)
        upgrades.AddStat(effectiveness, id.empty() ? pitch->pitchNameKey : id);
    upgrades.AddStat(card.battingAttributes.hitDoorSize, "Batting");
    upgrades.AddStat(card.fieldingAttributes.fielderSizePercentage, "Fielding");
    return upgrades;
}

} // namespace

void CardTuning::OnLoaded()
{
    m_ById.Clear();
    m_AllCards.clear();
    // This order becomes the order of GetAllCards.
    for (auto* position : {&pitcher, &catcher, &firstbase, &secondbase, &thirdbase, &shortstop, &leftfield,
                           &centerfield, &rightfield, &designatedhitter}) {
        for (SerializableCard& card : *position) {
            m_ById.Add(card.id, &card);
            m_AllCards.push_back(card.id);
        }
    }
}

std::string CardTuning::GetCardName(const std::string& id)
{
    // The id "abc" gives "PLAYER_NAME_ABC". The index isn't consulted, so an unknown id gets a
    // term as well.
    return "PLAYER_NAME_" + ToUpper(id);
}

Ref<Sprite> CardTuning::GetCardSpriteSmall(const std::string& id) const
{
    return Card(id).cardSpriteSmall;
}

Ref<Sprite> CardTuning::GetCardSpriteSAO(const std::string& id) const
{
    const SerializableCard& card = Card(id);
    return card.cardSpriteSAO ? card.cardSpriteSAO : card.cardSpriteSmall;
}

Ref<Mesh> CardTuning::GetHeadMesh(const std::string& id) const
{
    return FindPart(Card(id).headMesh, "Head");
}

Ref<Mesh> CardTuning::GetHatMesh(const std::string& id) const
{
    // The hat is searched for in the head's set, while the helmet and the glove are in the body's.
    return FindPart(Card(id).headMesh, "Hat");
}

Ref<Mesh> CardTuning::GetHelmetMesh(const std::string& id) const
{
    return FindPart(Card(id).bodyMesh, "Helmet");
}

Ref<Mesh> CardTuning::GetGloveMesh(const std::string& id) const
{
    return FindPart(Card(id).bodyMesh, "Glove");
}

Ref<Mesh> CardTuning::GetBodyMesh(const std::string& id) const
{
    // Here bodyMesh is loaded as a name in its own right, not searched as a set of parts.
    return LoadNamed<Mesh>(Card(id).bodyMesh);
}

Ref<Material> CardTuning::GetHeadMaterial(const std::string& id) const
{
    return LoadNamed<Material>(Card(id).headMaterial);
}

Ref<AbilityData> CardTuning::GetAbilityData(const std::string& id) const
{
    return Card(id).abilityData;
}

float CardTuning::GetAbilityProcChance(const std::string& id, int level) const
{
    return GetAbilityUpgrades(id).GetUpgradeValue(level);
}

float CardTuning::GetHitDoorSize(const std::string& id, int level) const
{
    return Card(id).battingAttributes.hitDoorSize.GetUpgradeValue(level);
}

const SerializableDoorChanceList& CardTuning::GetDoorChanceList(const std::string& id) const
{
    return Card(id).battingAttributes.doorChances;
}

float CardTuning::GetFielderSizePercentage(const std::string& id, int level) const
{
    return Card(id).fieldingAttributes.fielderSizePercentage.GetUpgradeValue(level);
}

const std::vector<CardTuning::PitchingAttributes>& CardTuning::GetPitchingAttributes(const std::string& id) const
{
    return Card(id).pitchingAttributes;
}

int CardTuning::GetPitchesCount(const std::string& id) const
{
    return static_cast<int>(GetPitchingAttributes(id).size());
}

Ref<PitchData> CardTuning::GetPitchByIndex(const std::string& id, int index) const
{
    // Index 0 is the first pitch in the card's own list.
    return At(GetPitchingAttributes(id), index).pitch;
}

std::vector<Ref<PitchData>> CardTuning::GetPitchesData(const std::string& id) const
{
    std::vector<Ref<PitchData>> pitches;
    for (const PitchingAttributes& attributes : GetPitchingAttributes(id))
        pitches.push_back(attributes.pitch);
    return pitches;
}

float CardTuning::GetPitchEffectivenessByIndex(const std::string& id, int level, int index) const
{
    return At(GetPitchingAttributes(id), index).pitchEffectiveness.GetUpgradeValue(level);
}

// The values stand in the same order as GetPitchesData, so both lists can be walked with one
// index.
std::vector<float> CardTuning::GetEffectivenessValues(const std::string& id, int level) const
{
    std::vector<float> values;
    for (const PitchingAttributes& attributes : GetPitchingAttributes(id))
        values.push_back(attributes.pitchEffectiveness.GetUpgradeValue(level));
    return values;
}

const CardUpgrades& CardTuning::GetCardUpgrades(const std::string& id)
{
    // Reads the index directly because Card gives only const access, and the result is stored in
    // the card. The stored set holds copies: a later change to the card's tables doesn't reach it.
    SerializableCard& card = *m_ById.At(id);
    if (!card.upgrades)
        card.upgrades = UpgradesOf(card);
    return *card.upgrades;
}
