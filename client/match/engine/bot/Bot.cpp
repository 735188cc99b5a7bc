#include "client/match/engine/bot/Bot.h"

#include "client/match/engine/ball/Ball.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Fielder.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/session/GameStateApi.h"
#include "engine/base/Lists.h"
#include "engine/core/Random.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"

REGISTER_CLASS(Bot);

namespace {

// A coin decides between equals.
bool Beats(int rating, int other)
{
    return rating > other || (rating == other && Random().Value() > 0.5f);
}

// The longest hit on which the leading runner stays on base. That is an out when he is on third.
ScoreTypes LongestHarmlessHit(const MatchManager& match)
{
    int leadingBase = 0;
    for (const Ref<Batter>& runner : match.batters)
        leadingBase = std::max(leadingBase, runner->currentBase);
    const auto harmless = static_cast<ScoreTypes>(std::max(Batter::kThirdBase - leadingBase, 0));
    for (const ScoreTypes type : {harmless, ScoreTypes::OUT, ScoreTypes::DOUBLE_OUT})
        if (match.Field->HasDoorOfScoreType(type))
            return type;
    return ScoreTypes::TRIPLE_OUT;
}

} // namespace

void Bot::SetMatchManager(Ref<MatchManager> match)
{
    m_matchManager = match;
    if (match->IsPvpMatch())
        ChangeInhibition(Inhibitions::Pvp);
}

void Bot::FeedPitcher(Ref<Pitcher> pitcher)
{
    m_currentPitcher = pitcher;
    pitcher->OnPitch.Add(this, &Bot::OnBallPitched);
}

void Bot::SetBotData(Ref<BotData> data)
{
    botData = data;
    m_emotePersonality = data->GetRandomPersonality();
}

bool Bot::ShouldMissCheck() const
{
    const MatchManager& m = *m_matchManager;
    const bool couldDrawLevel = m.scores[1] + std::ssize(m.batters) + 1 >= m.scores[0];
    const int allowed = botData->runsAllowedPerInning;
    return (botData->forceLose && couldDrawLevel) || (allowed >= 0 && m.GetLatestInningScore(1) >= allowed);
}

std::vector<int> Bot::RateDoors(const DoorRatingData& rating, const MatchManager& match)
{
    std::vector<DoorRatingData::RatedDoor> doors;
    for (const Ref<Door>& door : match.Field->fieldDoors)
        doors.push_back({door->scoreType, door->GetTransform()->Position()});
    std::vector<Vector3> fielders;
    for (const Ref<Fielder>& fielder : match.fielders)
        fielders.push_back(fielder->GetTransform()->Position());
    return rating.RetrieveDoorRatings(doors, fielders, At(match.Field->basesTransforms, Field::kHomePlate)->Position());
}

void Bot::OnBallPitched()
{
    m_swing = BotSwingTypes::NO_SWING;
    if (IsInhibited() || !canSwing)
        return;
    m_previousAngle = 360;
    m_harmlessDoor = {};
    PickTargets();
    if (ShouldMissCheck()) {
        AimToBringNobodyHome();
        m_swing = BotSwingTypes::PERFECT_MISS;
    } else {
        m_swing = ChooseSwing();
    }
}

void Bot::PickTargets()
{
    const std::vector<Ref<Door>>& doors = m_matchManager->Field->fieldDoors;
    const std::vector<int> ratings = RateDoors(*botData->DoorRating, *m_matchManager);
    int best = 0;
    int worst = 0;
    for (int i = 0; i < std::ssize(ratings); ++i) {
        if (Beats(ratings[i], ratings[best]))
            best = i;
        if (Beats(ratings[worst], ratings[i]))
            worst = i;
    }
    if (At(doors, best)->IsSecretDoor())
        best = worst = Random().Integer(0, static_cast<int>(doors.size()));
    m_hitTargetDirection = DirectionTo(doors[best]);
    m_missTargetDirection = DirectionTo(doors[worst]);
}

void Bot::AimToBringNobodyHome()
{
    const ScoreTypes harmless = LongestHarmlessHit(*m_matchManager);
    for (const Ref<Door>& door : m_matchManager->Field->fieldDoors) {
        if (door->scoreType != harmless)
            continue;
        m_harmlessDoor = door;
        if (Random().Value() < 0.4f)
            return;
    }
}

BotSwingTypes Bot::ChooseSwing()
{
    const GameServer::MatchFunctions rules = MatchManager::Gamestate()->Match();
    const auto& change = rules.GetBotOverrides()
                             .At(m_currentPitcher->linkedCardId)
                             .At(m_currentPitcher->GetCurrentPitchData()->pitchNameKey);
    const float effectiveness = m_currentPitcher->GetCurrentEffectiveness();

    const float error = rand.NextGauss(botData->accuracyOffset + effectiveness * change.AccuracyOffsetChange,
                                       botData->accuracySpread + effectiveness * change.AccuracySpreadChange);
    m_hitTargetDirection.x += error;
    m_missTargetDirection.x += error;

    const int strikes = m_matchManager->strikes;
    if (Random().Value() >
        At(botData->swingChancePerStrike, strikes) + effectiveness * At(change.SwingChanceChange, strikes))
        return BotSwingTypes::NO_SWING;
    return botData->GetRandomSwingType(change.HitChanceChange, effectiveness);
}

Vector3 Bot::DirectionTo(Ref<Door> door) const
{
    return (door->GetTransform()->Position() - m_matchManager->Bat->GetTransform()->Position()).Normalized();
}

// From the ball, as the hit goes: a line from the bat may end at the next door, and that one may score.
Vector3 Bot::SurestWayTo(Ref<Door> door) const
{
    const Vector3 way = door->GetTransform()->Position() - m_matchManager->Ball->GetTransform()->Position();
    return (way * Vector3{1, 0, 1}).Normalized();
}

void Bot::OnUpdate()
{
    if (IsInhibited())
        return;
    if (canSwing && m_swing != BotSwingTypes::NO_SWING && m_matchManager->IsPitchLive())
        WatchBall();
    m_emoteCooldownRemaining -= Clock::FrameTime();
}

void Bot::WatchBall()
{
    if (m_swing != BotSwingTypes::EARLY_SWING && !m_matchManager->Bat->IsBallInRange())
        return;
    switch (m_swing) {
    case BotSwingTypes::PERFECT_HIT:
        return SwingTowards(m_hitTargetDirection);
    case BotSwingTypes::PERFECT_MISS:
        return SwingTowards(m_harmlessDoor ? SurestWayTo(m_harmlessDoor) : m_missTargetDirection);
    case BotSwingTypes::EARLY_SWING:
        return SwingAfter(Random().Between(0.1f, 0.3f));
    case BotSwingTypes::LATE_SWING:
        return SwingAfter(0.2f);
    case BotSwingTypes::RANDOM_SWING:
        return SwingAfter(rand.NextGauss(0.0f, 0.1f));
    case BotSwingTypes::NO_SWING:
        return;
    }
}

// When the ball would go there by itself, or the best moment has just passed.
void Bot::SwingTowards(Vector3 target)
{
    Bat& bat = *m_matchManager->Bat;
    const float angle = Angle(bat.GetBallHitDirection(), target);
    if (angle <= std::exchange(m_previousAngle, angle) && angle >= hitAngleAccuracy)
        return;
    m_swing = BotSwingTypes::NO_SWING;
    bat.Swing(Bat::SwingOverrides::HitDir(target));
}

void Bot::SwingAfter(float seconds)
{
    m_swing = BotSwingTypes::NO_SWING;
    CallLater(std::max(seconds, 0.0f), [this] {
        if (!IsInhibited())
            m_matchManager->Bat->Swing(m_matchManager->IsPitchLive() ? Bat::SwingOverrides::None
                                                                     : Bat::SwingOverrides::NoHit);
    });
}
