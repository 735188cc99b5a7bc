#include "tests/peers/Peer.h"

#include "client/cheats/DebugOverrides.h"
#include "client/match/engine/abilities/EquipmentManager.h"
#include "client/match/engine/ball/Bat.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/field/Door.h"
#include "client/match/engine/field/Field.h"
#include "client/match/engine/field/Ramp.h"
#include "client/match/engine/players/Batter.h"
#include "client/match/engine/players/Fielder.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/pvp/matchmaking/MatchmakingScreen.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/core/random/RandomExtensions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/EquipmentFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "engine/base/Strings.h"
#include "engine/core/Scene.h"
#include "engine/core/SimulatedDate.h"
#include "engine/core/Transform.h"
#include "tests/client/pvp/Relays.h"
#include "tests/support/MatchStage.h"
#include "tests/support/Origin.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

#include <csignal>

using RandomExtensions::Choice;

namespace {

constexpr int kPitchesBeforeConduct = 2;

void DrawCards(vtRandom& random)
{
    const GameServer::CardFunctions cards = GameStage::State()->Cards();
    RulesStage::Do("DEBUG_GrantMaxPermanentSalaryCap");
    for (const std::string& old : cards.ActiveDeckCards()) {
        const std::string card = Choice(random, cards.GetCardListForPosition(cards.GetCardFieldPosition(old)));
        RulesStage::Do("Debug_GrantCards", card, 1);
        RulesStage::Do("Debug_SetCardsLevel", card, random.Next(1, 11));
        RulesStage::Do("SwapActiveDeckCard", card, old);
    }
}

void DrawGearAndBoosts(vtRandom& random)
{
    for (int slot = 0; slot < 4; ++slot) {
        const auto items = GameStage::State()->Equipment().GetAllEquipmentOfType(GameServer::EquipmentType{slot});
        if (const std::string item = Choice(random, items); !item.empty())
            RulesStage::Do("SetActiveEquipment", item);
    }
    RulesStage::Do("SwapActiveBat", random.Next(2) == 0 ? "maple_bat" : "comet_bat");
    for (const char* boost : {"power_surge", "iron_wall"}) {
        RulesStage::Do("PurchaseBoost", boost, 4, false);
        RulesStage::Do("ActivateBoost", boost);
    }
}

// To the millimetre, and without a sign before 0.
int Rounded(float length)
{
    return static_cast<int>(std::lround(length * 1000));
}

std::string PlaceOf(const Component& thing)
{
    const Vector3 at = thing.GetTransform()->Position();
    return Format("({0} {1} {2} size {3})", Rounded(at.x), Rounded(at.y), Rounded(at.z),
                  Rounded(thing.GetTransform()->LocalScale().x));
}

std::string DescribeField(const MatchManager& match)
{
    std::string text = "doors";
    for (const Ref<Door>& door : match.Field->fieldDoors)
        text += Format(" {0}{1} {2} {3}", door->scoreType, door->doorState.bonusPitch ? "+" : "",
                       Rounded(door->doorState.width), PlaceOf(*door));
    text += " fielders";
    for (const Ref<Fielder>& fielder : match.fielders)
        text += ' ' + PlaceOf(*fielder);
    text += " ramps";
    for (const Ref<Ramp>& ramp : match.Field->ramps)
        text += ramp->isUp ? ' ' + PlaceOf(*ramp) : " down";
    for (const bool isPitcher : {true, false}) {
        const MatchManager::RollingCard card = match.GetRollingCard(isPitcher);
        text += Format(" {0} with {1} from gear", card.id,
                       match.EquipmentManager->GetAbilityChanceCalculation(card.ability, card.id, card.side));
    }
    return text;
}

std::string DescribeCount(MatchManager& match)
{
    const int first = match.PreMatchData->startingPlayerIndex;
    std::string text =
        Format("half {0} score {1}:{2} outs {3} strikes {4} pitches {5} runners", match.HalfInningsStarted(),
               match.scores[first], match.scores[1 - first], match.outs, match.strikes, match.TotalPitchesLeft());
    for (const Ref<Batter>& runner : match.batters)
        text += Format(" {0}", runner->currentBase);

    // One draw too many shows here long before it shows on the field.
    text += " draws";
    const NetDeterministicRandomSources& sources = match.NetRandom();
    for (vtRandom copy : {sources.FieldingPosition, sources.TriggerAbility, sources.ReplaceDoorSelect,
                          sources.PitchSelect, sources.DoorScoreType, sources.AddFielderPos, sources.RemoveFielder,
                          sources.DoorShuffle, sources.Equipment, sources.BonusPitchShuffle})
        text += Format(" {0}", copy.Next(1000));
    return text;
}

class Peer : MatchStage {
public:
    Peer(const PeerPlan& plan, Pipe& parent)
        : MatchStage(Player::Rich)
        , m_plan(plan)
        , m_parent(parent)
        , m_random(plan.seed * 104'729)
    {
        DrawCards(m_random);
        DrawGearAndBoosts(m_random);
        if (plan.abilitiesAlwaysFire)
            DebugOverrides::ABILITY_PROC_OVERRIDE = 1;
        batter.timingError = 0.05f;
    }

    void Play()
    {
        m_endOfTurn = Clock::RealTime();
        for (const Stopwatch signingIn(TimeBase::Real); !signingIn.HasReached(2);)
            Step();
        MatchmakingScreen::Show(1, GameServer::OpsTuningType::Invalid, true);
        while (!Scenes::FindComponent<MatchManager>())
            Step();

        Join(PvpClient::Instance()->MatchData.randomSeed);
        ASSERT_TRUE(match->IsPvpMatch());
        match->Bat->OnHitBall.Add([this] { m_parent.Write(DescribeField(*match)); });
        for (; match; Step()) {
            if (match->CurrentMatchPhase == MatchPhases::SCORE_RESOLUTION) {
                m_parent.Write(DescribeCount(*match));
                ++m_pitches;
            }
            UseThumb();
            if (m_pitches >= kPitchesBeforeConduct)
                Behave();
        }
        m_parent.Write(Format("{0} {1} {2}:{3}", After().victory() ? "won" : "lost", After().resultType,
                              After().playersMatchStats[0].score, After().playersMatchStats[1].score));
        // For its farewell to the relay.
        for (const Stopwatch leaving(TimeBase::Real); !leaving.HasReached(1);)
            Step();
        using testing::HasSubstr;
        EXPECT_THAT(TakeErrors(), Each(AnyOf(HasSubstr("bad checksum"), HasSubstr("from peer"))));
    }

private:
    void Step()
    {
        for (; Clock::RealTime() >= m_endOfTurn; m_endOfTurn += 1.0 / kTurnsPerSecond) {
            m_parent.Write("");
            m_parent.Read().value();
        }
        // No two frames are alike, and now and then one hangs.
        Clock::SetSimulatedFrameTime(Happens(0.05) ? 0.3 : m_random.NextFloat(0.7f, 1.3f) / m_plan.framesPerSecond);
        Frame();
    }

    bool Happens(double timesPerSecond) { return m_random.NextFloat() < timesPerSecond / m_plan.framesPerSecond; }

    void UseThumb()
    {
        const MatchHud& hud = *match->MatchHud;
        if (Happens(0.05))
            match->OnHitAreaButtonPress();
        if (Happens(0.3) && hud.boostHUD->IsActiveAndEnabled())
            hud.boostHUD->OnBoostPressed();
        if (Happens(1) && match->CurrentMatchPhase == MatchPhases::TURN && match->AwaitingSendPitchSelection())
            match->pitcher->RandomizePitch(m_random);
        if (hud.dialog->IsOpen())
            hud.dialog->RespondYes();
    }

    void Behave()
    {
        if (m_plan.conduct == Conduct::IsKilled)
            std::raise(SIGKILL);
        if (m_plan.conduct == Conduct::Forfeits && match->CurrentMatchPhase != MatchPhases::END) {
            match->RequestForfeitMatchUI();
            match->MatchHud->options->OnForfeitButtonPressed();
        }
        // Well ahead of the honest move, which is then refused.
        if (m_plan.conduct == Conduct::SendsNonsense && match->ReceivedRemoteAttackerReadyForTurn && Happens(10)) {
            PvpClient::Instance()->SendSelectPitch({99});
            PvpClient::Instance()->SendSwingResults({Pvp::Net::HitResultArgs{{0, 0, 3}, {0, 0, 9}}});
        }
    }

    const PeerPlan m_plan;
    Pipe& m_parent;
    vtRandom m_random;
    double m_endOfTurn = 0;
    int m_pitches = 0;
};

} // namespace

void PlayAsPeer(const PeerPlan& plan, const SocketAddress& service, Pipe& parent)
{
    NewPlayersTeamId() = plan.name;
    const NamedService named(service, false);
    Peer(plan, parent).Play();
}
