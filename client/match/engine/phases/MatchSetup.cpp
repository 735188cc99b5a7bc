#include "client/match/engine/phases/MatchSetup.h"

#include "client/common/Localization.h"
#include "client/common/scenery/EventDispatcher.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/camera/IntenseMomentManager.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchGameModeHud.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Lists.h"

namespace {

void FillSide(GameServer::MatchPlayer& side, const auto& view)
{
    side.pitcher = view.Cards().GetActiveCardByPosition(GameServer::CardFieldPosition::Pitcher);
    side.pitcherLevel = 1;
    side.battingOrder = view.Cards().BattingOrder();
    side.battingOrderLevels.clear();
    for (const std::string& card : side.battingOrder)
        side.battingOrderLevels.push_back(view.Cards().GetCardLevel(card));
    side.emotes = view.Emotes().GetActiveEmotes();
    side.activeEquipment = view.Equipment().GetAllEquipment();
    side.activeEquipmentLevels = view.Equipment().GetAllEquipmentLevels();
}

} // namespace

void MatchSetup::OnStart()
{
    MatchManager& m = *m_match;
    CompleteRecords();
    m.currentPlayerIndex = m.PreMatchData->startingPlayerIndex;
    ++At(m.innings, m.currentPlayerIndex);
    m.AddPitcher();
    IntroduceSides();
    SetUpField();
    if (m.IsBotMatch()) {
        m.Bot->SetMatchManager(m_match);
        m.Bot->FeedPitcher(m.pitcher);
        m.Bot->SetBotData(m.PreMatchData->botData);
        Analytics::startMatch(*m.PreMatchData);
    }
    DressHudForFirstHalfInning();
    m.MatchCamera->Reset();
    m.UpdateCosmetics();
    IntenseMomentManager::Setup(GameState()->Game().IntenseMoment().Rules);
}

void MatchSetup::CompleteRecords() const
{
    PreMatchData& record = *m_match->PreMatchData;
    if (!record.botData)
        record.botData = Tuning::botDataTuning()->GetBotData(GameState()->Game().DebugBotData());

    // No screen has filled the sides of these.
    using enum MatchType;
    if (record.matchType == TUTORIAL || record.matchType == PRACTICE || record.matchType == DEBUG) {
        FillSide(record.players[0], *GameState());
        FillSide(record.players[1], *GameState()->Opponent());
        if (record.debugBotMatch)
            record.matchType = BOT;
    }

    // Nobody knows himself by the name that a new team is given.
    if (!GameState()->User().HasChangedName())
        record.players[0].name = Localization::Get("HUD_YOU");

    m_match->PostMatchData->Reset();
    PopulatePostMatchCards(0);
    PopulatePostMatchCards(1);
}

void MatchSetup::PopulatePostMatchCards(int playerIndex) const
{
    GameServer::MatchStats& stats = m_match->Stats(playerIndex);
    stats.pitcherStats.SetCardId(m_match->Side(playerIndex).pitcher);
    for (const std::string& card : m_match->Side(playerIndex).battingOrder)
        stats.AddNewBatterStat(card);
}

void MatchSetup::IntroduceSides() const
{
    MatchHud& hud = *m_match->MatchHud;
    m_match->GameModeHud->SetActive(false);
    hud.UpdateScores(false, m_match->scores);
    for (const int index : {0, 1}) {
        const GameServer::MatchPlayer& side = m_match->Side(index);
        hud.UpdateName(index, side.name, side.hasSeasonPass);
        hud.UpdateAvatarImage(index, GameState());
        hud.UpdateTrophies(index, side.trophies);
        hud.GetAbilityHud(index)->spinner->Show(false);
    }
    hud.ShowPracticeHud(false);
    hud.scoreHud->ShowGameOverContainer(false);
    hud.scoreHud->ShowExtraInningsContainer(false);
}

void MatchSetup::SetUpField() const
{
    MatchManager& m = *m_match;
    m.Field->PopulateDoors();
    m.HideAllDoors(0);
    m.UpdateLastHitBallMarkerVisibility();
    m.SetupEquippedBats(m.Side(0).equippedBat, m.Side(1).equippedBat);

    m.Field->strikeCollider->onTriggerEnter.Add(&m, &MatchManager::OnStrikeOutTriggerEnter);
    for (const Ref<Door>& door : m.AllDoors())
        door->OnBallEnter.Add(&m, &MatchManager::OnScore);
    m.Bat->OnHitBall.Add(&m, &MatchManager::OnBatterHit);
    m.Bat->OnSwing.Add(&m, &MatchManager::OnBatterSwing);
}

void MatchSetup::DressHudForFirstHalfInning() const
{
    const MatchManager& m = *m_match;
    MatchHud& hud = *m.MatchHud;
    const int batting = m.currentPlayerIndex;
    hud.SetActive(false);
    hud.versusHud->ForceHide();
    hud.scoreHud->ForceActive(false);
    hud.HidePlayerCard(batting);
    hud.HideNextPlayerCard(batting);
    m.ShowPitcherCard();
    hud.emotePanel->ShowToggleButton(false);
    hud.scoreHud->SetFirstPlayer(batting);
    hud.ShowPlayerEquippedBat(batting);
    hud.matchSwapPopup->Setup(m.Side(0).name, m.Side(1).name, batting == 0);
    hud.opponentAtBatPopup->SetOpponentNameText(Tutorial::IsActive() ? Localization::Get("HUD_OPPONENT")
                                                                     : m.Side(1).name);
    hud.opponentAtBatPopup->PlayerNameText = m.Side(0).name;
}

MatchPhases MatchSetup::OnUpdate()
{
    const MatchType type = m_match->PreMatchData->matchType;
    if (type == MatchType::TUTORIAL)
        return MatchPhases::TUTORIAL;
    if (type == MatchType::PRACTICE)
        return MatchPhases::PRACTICE;

    if (Tutorial::IsActive() && Tutorial::IsInOtisMatch())
        Analytics::ftueStep(FtueStep::match_1_start);
    else if (Tutorial::GetMatchCount() == 2)
        Analytics::ftueStep(FtueStep::match_2_start);
    return MatchPhases::SCORE_INTRO;
}
