#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/cards/EquipmentTuning.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/ItemVisuals.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/core/Transform.h"

using GameServer::EquipmentType;

namespace {

constexpr int kBattingOrderLength = 9;

int PlaceAfter(int place)
{
    return (place + 1) % kBattingOrderLength;
}

const EquipmentTuning::SerializableEquipment& Item(const std::string& id)
{
    return Tuning::equipmentTuning()->GetEquipmentById(id);
}

} // namespace

const GameServer::MatchPlayer& MatchManager::Side(int playerIndex) const
{
    return At(PreMatchData->players, playerIndex);
}

std::string MatchManager::GetCurrentBatterId() const
{
    const int place = currentBatterCardIndex[currentPlayerIndex];
    if (place < 0)
        throw LookupError(Format("cardIndex={0}, currentPlayerIndex={1}", place, currentPlayerIndex));
    return At(Side(currentPlayerIndex).battingOrder, place);
}

int MatchManager::GetCurrentBatterLevel() const
{
    return At(Side(currentPlayerIndex).battingOrderLevels, currentBatterCardIndex[currentPlayerIndex]);
}

std::string MatchManager::GetNextBatterId() const
{
    return At(Side(currentPlayerIndex).battingOrder, PlaceAfter(currentBatterCardIndex[currentPlayerIndex]));
}

int MatchManager::GetNextBatterLevel() const
{
    return At(Side(currentPlayerIndex).battingOrderLevels, PlaceAfter(currentBatterCardIndex[currentPlayerIndex]));
}

std::string MatchManager::GetCurrentPitcherId() const
{
    return Side(GetNextPlayerIndex()).pitcher;
}

int MatchManager::GetCurrentPitcherLevel() const
{
    return Side(GetNextPlayerIndex()).pitcherLevel;
}

void MatchManager::CycleBatter(int playerIndex)
{
    int& place = At(currentBatterCardIndex, playerIndex);
    place = PlaceAfter(place);
}

std::vector<MatchManager::BatterCard> MatchManager::GetNextBatterCards(int playerIndex, int count) const
{
    const GameServer::MatchPlayer& side = Side(playerIndex);
    std::vector<BatterCard> cards;
    for (int place = currentBatterCardIndex[playerIndex]; std::ssize(cards) < count;) {
        place = place + 1 < std::ssize(side.battingOrder) ? place + 1 : 0;
        const std::string& id = At(side.battingOrder, place);
        cards.push_back({Tuning::cards()->GetCardSpriteName(id), At(side.battingOrderLevels, place),
                         Gamestate()->Cards().GetCardRarity(id), id});
    }
    return cards;
}

Ref<Pitcher> MatchManager::AddPitcher()
{
    const Ref<Transform> mound = Field->pitcherTransform;
    pitcher =
        Instantiate(pitcherTemplate, mound->Position(), mound->Rotation(), WorldRoot->Owner())->GetComponent<Pitcher>();
    pitcher->fieldPosition = CardFieldPosition::Pitcher;
    pitcher->linkedCardId = GetCurrentPitcherId();
    pitcher->OnWindUp.Add(this, &MatchManager::OnPitcherWindUp);
    pitcher->OnPitch.Add(this, &MatchManager::OnPitcherPitch);
    Ball->OnPitched.Add(this, &MatchManager::OnBallPitched);
    pitcher->Show(false);
    pitcher->ShowGlove(false);
    pitcher->ShowHelmet(false);
    return pitcher;
}

void MatchManager::UpdatePitcher()
{
    const int side = GetNextPlayerIndex();
    const std::string card = GetCurrentPitcherId();
    pitcher->Show(true);
    pitcher->linkedCardId = card;
    pitcher->SetMeshes(card);
    SetCurrentUniform(pitcher, side, card);
    SetCurrentGlove(pitcher, side, true);
    pitcher->SetPitchesData(Tuning::cards()->GetPitchesData(card));
    pitcher->SetEffectiveness(Tuning::cards()->GetEffectivenessValues(card, GetCurrentPitcherLevel()));
    pitcher->ChangeSize(1);
    pitcher->GetTransform()->SetPosition(Field->pitcherTransform->Position());
    pitcher->GetTransform()->SetRotation(Field->pitcherTransform->Rotation());
}

void MatchManager::ShowPitcherCard() const
{
    const std::string card = GetCurrentPitcherId();
    const int level = GetCurrentPitcherLevel();
    MatchHud->SetPlayerCardImage(GetNextPlayerIndex(), card, card, level, level, IsBotTurn());
    MatchHud->HideNextPlayerCard(GetNextPlayerIndex());
}

void MatchManager::WalkPitcherOffField()
{
    pitcher->ChangeSize(0.8f);
    pitcher->WalkToTargets({Field->pitcherExitTransform});
}

Ref<Batter> MatchManager::CreateBatter(Vector3 position, Quaternion rotation, const std::string& cardId) const
{
    const Ref<Batter> batter =
        Instantiate(batterTemplate, position, rotation, WorldRoot->Owner())->GetComponent<Batter>();
    batter->linkedCardId = cardId;
    batter->SetMeshes(cardId);
    SetCurrentUniform(batter, currentPlayerIndex, cardId);
    return batter;
}

void MatchManager::UpdateBatter(bool overrideHand, bool isLeftHandOverride)
{
    if (currentBatter)
        return;
    const std::string card = GetCurrentBatterId();
    currentBatter =
        CreateBatter(Field->batterEntryTransform->Position(), Field->batterEntryTransform->Rotation(), card);
    currentBatter->ChangeSize(1);
    currentBatter->TakeBat(Bat);
    SetCurrentHelmet(currentBatter, currentPlayerIndex, card);
    SetCurrentBatterHand(overrideHand ? isLeftHandOverride : Tuning::cards()->IsCardLeftHanded(card));

    const BatData& bat = playerBatData[currentPlayerIndex];
    Bat->activeBatId = bat.batId;
    Bat->isOpponents = currentPlayerIndex == 1;
    Bat->SetMesh(bat.batMesh);
    Bat->SetMaterial(bat.batMaterial);
    Bat->useHelperArrow = Bat->useAimAssist =
        (practiceMatch && MatchHud->IsAimAssistEnabled()) || Gamestate()->Bats().BatUsesAimAssist(bat.batId);
    Ball->equippedBatSpeedModifier = GetEquippedBatPitchSpeedScale();
}

void MatchManager::SetCurrentBatterHand(bool leftHand)
{
    currentBatter->WalkToTargets({leftHand ? Field->battingPositionLeft : Field->battingPositionRight});
    Bat->UpdateHand(leftHand);
}

void MatchManager::SetupEquippedBats(const std::string& localEquippedBat, const std::string& oppEquippedBat)
{
    SetupEquippedBatData(0, localEquippedBat, "default_bat");
    SetupEquippedBatData(1, oppEquippedBat, "default_bat_opponent");
    MatchHud->ShowPlayerEquippedBat(-1);
}

void MatchManager::SetupEquippedBatData(int playerIndex, const std::string& batId, const std::string& defaultBatKey)
{
    const BatVisualTuning::BatVisual& plain = Tuning::batVisual()->GetVisual(defaultBatKey);
    BatData& bat = playerBatData[playerIndex] = {batId, plain.batMesh(), plain.batMaterial()};
    MatchHud->SetEquippedPlayerBat(playerIndex, batId);
    if (batId.empty())
        return;

    const GameServer::BatFunctions bats = Gamestate()->Bats();
    const BatVisualTuning::BatVisual& own = Tuning::batVisual()->GetVisual(bats.GetVisualKey(batId));
    if (const Ref<Mesh> mesh = own.batMesh())
        bat.batMesh = mesh;
    if (const Ref<Material> material = own.batMaterial())
        bat.batMaterial = material;
    for (const std::string& stat : bats.GetAllStats())
        bat.statBonus.Set(stat, bats.GetBatStatValue(batId, stat));
}

float MatchManager::GetEquippedBatBonusModifier(const std::string& statBonusKey) const
{
    return playerBatData[currentPlayerIndex].statBonus.ValueOr(statBonusKey, 0);
}

std::string MatchManager::GetCurrentEquipment(int playerIndex, EquipmentType type) const
{
    return StateOfSide(playerIndex)->I_Equipment()->GetEquipmentByType(type);
}

void MatchManager::SetCurrentUniform(Ref<BaseballPlayer> player, int playerIndex, const std::string& playerId) const
{
    const std::string jersey = GetCurrentEquipment(playerIndex, EquipmentType::Jersey);
    if (jersey.empty())
        return player->SetUniform(At(playerUniforms, playerIndex));
    const bool isFemale = Tuning::cards()->GetBodyMeshName(playerId).find("female") != std::string::npos;
    player->SetUniform(At(Item(jersey).jerseyMaterials, isFemale ? 1 : 0));
}

void MatchManager::SetCurrentHelmet(Ref<BaseballPlayer> batter, int playerIndex, const std::string& playerId) const
{
    const std::string helmet = GetCurrentEquipment(playerIndex, EquipmentType::Helmet);
    batter->ShowGlove(false);
    if (helmet.empty())
        return batter->ShowHelmet(false);
    const bool keepsHat = Tuning::cards()->hideHelmet(playerId);
    batter->SetHelmetMaterial(Item(helmet).equipmentMaterial());
    batter->ShowHelmet(!keepsHat);
    batter->ShowHat(keepsHat);
}

void MatchManager::SetCurrentGlove(Ref<BaseballPlayer> player, int playerIndex, bool isPitcher) const
{
    const std::string glove = GetCurrentEquipment(playerIndex, EquipmentType::Glove);
    const bool wearsOne = isPitcher || !glove.empty();
    player->ShowHelmet(false);
    player->ShowGlove(wearsOne);
    if (wearsOne)
        player->SetGloveMaterial(glove.empty() ? defaultGlove : Item(glove).equipmentMaterial());
}
