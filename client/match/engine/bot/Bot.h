#pragma once

#include "client/match/engine/bot/BotData.h"
#include "client/rules/core/random/vtRandom.h"
#include "engine/core/Component.h"

class Door;
class MatchManager;
class Pitcher;

namespace GameServer {
enum class EmotePersonalityType;
}

// Bats for an opponent that is not a person. It decides at the release and swings when the moment comes. Its luck is
// its own: it never draws from the match's sources.
class Bot : public Component {
public:
    enum class Inhibitions { None, Pvp };

    // A remote opponent inhibits it.
    void SetMatchManager(Ref<MatchManager>);
    void FeedPitcher(Ref<Pitcher>);
    void SetBotData(Ref<BotData>);
    bool IsInhibited() const { return m_inhibition != Inhibitions::None; }
    void ChangeInhibition(Inhibitions inhibition) { m_inhibition = inhibition; }
    // Whether it must not score now.
    bool ShouldMissCheck() const;
    // The doors as they stand now, from left to right.
    static std::vector<int> RateDoors(const DoorRatingData&, const MatchManager&);
    // The bases of a hit, else -1.
    static int GetScoreTypeValue(ScoreTypes type)
    {
        return type >= ScoreTypes::SINGLE && type <= ScoreTypes::HOME_RUN ? static_cast<int>(type) : -1;
    }

    // Its emotes: BotEmotes.cpp.
    void SetEmoteDelay(float delay) { m_emoteCooldown = m_emoteCooldownRemaining = delay; }
    bool CanShowEmote() const { return !IsInhibited() && m_emoteCooldownRemaining <= 0; }
    void OnScoreEmote(ScoreTypes);
    void OnFielderCatchBallEmote();
    void OnPlayerEmoted(const std::string& emoteId);
    // The first of that type or of one like it, else any. None when it has none.
    static std::optional<std::string> ChooseEmote(GameServer::EmotePersonalityType,
                                                  const std::vector<std::string>& active);

    Ref<BotData> botData;
    // While it is at bat.
    bool canSwing = false;
    // In degrees: how near to its aim a perfect swing is good enough.
    float hitAngleAccuracy = 6;
    vtRandom rand;

private:
    void OnUpdate() override;

    void OnBallPitched();
    void PickTargets();
    void AimToBringNobodyHome();
    BotSwingTypes ChooseSwing();
    Vector3 DirectionTo(Ref<Door>) const;
    Vector3 SurestWayTo(Ref<Door>) const;

    void WatchBall();
    void SwingTowards(Vector3 target);
    void SwingAfter(float seconds);

    void ShowEmote(std::optional<GameServer::EmotePersonalityType>);
    Routine ShowEmoteLater(std::string emoteId);

    Ref<MatchManager> m_matchManager;
    Ref<Pitcher> m_currentPitcher;
    Inhibitions m_inhibition = Inhibitions::None;
    // NO_SWING once it has swung.
    BotSwingTypes m_swing = BotSwingTypes::NO_SWING;
    Vector3 m_hitTargetDirection;
    Vector3 m_missTargetDirection;
    // Set while it must not score.
    Ref<Door> m_harmlessDoor;
    float m_previousAngle = 0;

    BotEmotePersonalities m_emotePersonality = BotEmotePersonalities::NONE;
    float m_emoteCooldown = 0;
    float m_emoteCooldownRemaining = 0;

    BOOST_DESCRIBE_CLASS(Bot, (Component), (hitAngleAccuracy), (), ())
};
