#include "tests/support/MatchStage.h"

#include "client/common/events/AppEvents.h"
#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/players/Fielder.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/pvp/matchmaking/Prematch.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/SceneLoader.h"
#include "engine/core/Random.h"
#include "engine/core/Scene.h"
#include "engine/core/Transform.h"
#include "engine/physics/Collider.h"

#include <gtest/gtest.h>

namespace {

constexpr double kLongestMatch = 3600;

Vector3 BestDoor(const MatchManager& match)
{
    const std::vector<int> ratings = Bot::RateDoors(DoorRatingData(), match);
    return match.Field->fieldDoors[std::ranges::max_element(ratings) - ratings.begin()]->GetTransform()->Position();
}

// How far the pitch has come, from 0 to 1, when a hit goes nearest to the target.
float BestMoment(const MatchManager& match, const PitchData& pitch, Vector3 target)
{
    const Ref<Transform> ghost = SceneObject::Create("Ghost")->GetTransform();
    const Vector3 from = match.Ball->GetTransform()->Position();
    const Vector3 to = match.pitcher->GetTransform()->Position() * Vector3{1, 1, -1};
    std::pair<float, float> best{360, 0};
    for (float t = 0; t < 1; t += 0.004f) {
        pitch.ApplyTransforms(*ghost, t, from, to);
        if (Distance(ghost->Position(), match.Bat->meshTransform->Position()) > match.Bat->maxDistance)
            continue;
        const Vector3 wanted = (target - ghost->Position()) * Vector3{1, 0, 1};
        best = std::min(best, {Angle(match.Bat->GetBallHitDirection(ghost), wanted), t});
    }
    ghost->Owner()->DestroyNow();
    return best.second;
}

} // namespace

MatchStage::MatchStage(Player player, std::string buildConfig)
    : GameStage(player, std::move(buildConfig))
{
    Engine::Current().Join(FrameStep::Pointer, [this] { SwingIfDue(); });
}

void MatchStage::Start(const MatchTerms& terms)
{
    GameServerManager::ResetOpponent();
    PreMatchData& record = Before().Reset();
    record.matchType = terms.kind;
    record.inningsPerMatch = static_cast<uint16_t>(terms.innings);
    record.startingPlayerIndex = static_cast<uint16_t>(terms.startingPlayer);
    record.worldId = terms.world;
    record.fieldScene = Tuning::worlds()->GetFieldScenePath(terms.world);
    record.botData = Tuning::botDataTuning()->GetBotData(terms.bot);
    record.players = {Prematch::GetMatchPlayer(*State(), false), Prematch::GetMatchPlayer(*State()->Opponent(), true)};
    for (GameServer::MatchPlayer& side : record.players)
        side.fieldersToAdd = 2;
    if (terms.amend)
        terms.amend(record);

    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, true));
    SceneLoader::Load(record.fieldScene);
    MenuManager::Hide();
    Join(terms.seed);
}

void MatchStage::Join(int seed)
{
    if (!RunUntil([this] { return !!(match = Scenes::FindComponent<MatchManager>()); }))
        throw Error("No match begins.");
    match->NetRandom() = NetDeterministicRandomSources(seed, match->NetRandom().SyncHint);
    match->Bot->rand = vtRandom(seed + 1'000'003);
    Random() = RandomGenerator(seed);
    m_nerves = vtRandom(seed * 7919 + 2'000'003);
    m_swingTime.reset();
    match->Ball->OnPitched.Add([this](float speed, Ref<PitchData> pitch) { PlanSwing(speed, *pitch); });
}

void MatchStage::PlanSwing(float speed, const PitchData& pitch)
{
    if (!batter.timingError || match->currentPlayerIndex != 0)
        return;
    const float flightTime = 40 / speed;
    const Vector3 target = batter.aim ? batter.aim(*match) : BestDoor(*match);
    m_swingTime = Clock::GameTime() + flightTime * BestMoment(*match, pitch, target) +
                  m_nerves.NextGauss(0.0f, *batter.timingError);
}

// In the frame that is nearest to the time.
void MatchStage::SwingIfDue()
{
    if (!match || !m_swingTime || Clock::GameTime() + Clock::FrameTime() / 2 < *m_swingTime)
        return;
    m_swingTime.reset();
    match->OnHitAreaButtonPress();
}

void MatchStage::Await(const std::function<bool()>& happens, std::string_view what, double atMostSeconds)
{
    if (!RunUntil(happens, atMostSeconds))
        throw Error(Format("Waited in vain for {0}, in phase {1}.", what, match->CurrentMatchPhase));
}

void MatchStage::AwaitPhase(MatchPhases phase)
{
    Await([&] { return match->CurrentMatchPhase == phase; }, EnumName(phase));
}

void MatchStage::AwaitRelease()
{
    Await([&] { return match->IsPitchLive() && match->CurrentMatchPhase != MatchPhases::TURN; }, "a pitch");
}

void MatchStage::Force(ScoreTypes outcome)
{
    AwaitRelease();
    m_swingTime.reset();
    if (outcome == ScoreTypes::STRIKE)
        return match->OnStrikeOutTriggerEnter(match->Ball->GetComponent<Collider>());

    const Ref<Door> door = match->Field->fieldDoors.front();
    match->Ball->ResetBall({0, 0.1f, 0});
    match->OnBatterHit();
    door->SetDoorState({.scoreType = outcome, .width = door->doorState.width}, match->currentPlayerIndex);
    door->Open();
    door->Hit();
}

void MatchStage::Pitch(const std::vector<ScoreTypes>& outcomes)
{
    for (const ScoreTypes outcome : outcomes) {
        Force(outcome);
        AwaitPhase(MatchPhases::SCORE_RESOLUTION);
    }
}

const PostMatchData& MatchStage::PlayToEnd()
{
    Await([&] { return !match; }, "the end", kLongestMatch);
    Frame(2);
    return After();
}

GameServer::GameTuningData& MatchStage::GameTuning()
{
    return const_cast<GameServer::GameTuningData&>(*GameServerManager::Tuning()->game);
}

PreMatchData& MatchStage::Before()
{
    return GameManager::PreMatch();
}

PostMatchData& MatchStage::After()
{
    return *GameManager::Instance()->postMatchData;
}
