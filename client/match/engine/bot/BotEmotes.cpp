#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/MatchHud.h"
#include "client/rules/core/state/ModuleAnswers.h"
#include "client/rules/economy/EmotesFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "engine/core/Random.h"

#include <algorithm>

using GameServer::EmotePersonalityType;
using enum EmotePersonalityType;

namespace {

using Mood = std::optional<EmotePersonalityType>;

constexpr float kShortestDelay = 2;
constexpr float kLongestDelay = 4;

// One of the types from `first` to `last`, unless a draw stays below the threshold.
struct Reaction {
    float threshold;
    EmotePersonalityType first;
    EmotePersonalityType last;

    Mood Draw() const
    {
        if (Random().Value() <= threshold)
            return {};
        return static_cast<EmotePersonalityType>(Random().Integer(static_cast<int>(first), static_cast<int>(last) + 1));
    }
};

// By score type, while the bot bats and while it pitches.
constexpr Reaction kReactionsToScores[][2] = {
    {{0.95f, SURPRISE, MAD}, {0.95f, HAPPY, SILLY}}, // OUT
    {{0.95f, HAPPY, SILLY}, {0.95f, WORRIED, SAD}},  // SINGLE
    {{0.8f, HAPPY, SILLY}, {0.8f, WORRIED, SAD}},    // DOUBLE
    {{0.6f, HAPPY, SILLY}, {0.6f, SURPRISE, MAD}},   // TRIPLE
    {{0.5f, HAPPY, LOVE}, {0.5f, SURPRISE, MAD}},    // HOME_RUN
    {{0.8f, SURPRISE, MAD}, {0.8f, HAPPY, SILLY}},   // DOUBLE_OUT
    {{0.6f, SURPRISE, MAD}, {0.6f, HAPPY, SILLY}},   // TRIPLE_OUT
};

Mood MoodAtScore(BotEmotePersonalities personality, ScoreTypes score, bool isBatting)
{
    using enum BotEmotePersonalities;
    if (personality == BALANCED && ScoreTypesE::IsOut(score))
        return Reaction{0.7f, SILLY, LAUGH}.Draw();
    if (personality == BALANCED || personality == ALWAYS_HAPPY)
        return Reaction{0.7f, HAPPY, CONFIDENT}.Draw();
    if (personality == ALWAYS_UPSET)
        return Reaction{0.8f, SILLY, LAUGH}.Draw();
    if (personality == REACT && Random().Value() > 0.5f && score <= ScoreTypes::TRIPLE_OUT)
        return kReactionsToScores[static_cast<int>(score)][isBatting ? 0 : 1].Draw();
    return {};
}

Mood MoodAtCatch(BotEmotePersonalities personality, bool isBatting)
{
    using enum BotEmotePersonalities;
    if (personality == BALANCED)
        return Reaction{0.3f, SILLY, LAUGH}.Draw();
    if (personality == ALWAYS_UPSET)
        return Reaction{0.5f, SILLY, LAUGH}.Draw();
    if (personality != REACT || Random().Value() <= 0.75f)
        return {};

    const float draw = Random().Value();
    if (isBatting)
        return draw > 0.5f ? SURPRISE : draw > 0.1f ? SAD : MAD;
    return draw > 0.5f ? CONFIDENT : draw > 0.1f ? SILLY : HAPPY;
}

Mood MoodInAnswerTo(EmotePersonalityType players)
{
    constexpr float kThreshold = 0.7f;
    if (players <= CONFIDENT)
        return Reaction{kThreshold, HAPPY, CONFIDENT}.Draw();
    if (players <= LAUGH)
        return Reaction{kThreshold, SILLY, LAUGH}.Draw();
    if (players >= WORRIED && players <= ROAR)
        return Reaction{kThreshold, CONFIDENT, SILLY}.Draw();
    return Reaction{kThreshold, players, players}.Draw();
}

// The type itself, then those that come nearest to it.
std::vector<EmotePersonalityType> TypesThatSay(EmotePersonalityType type)
{
    const std::vector<EmotePersonalityType> kFallbacks[] = {
        {HAPPY, LAUGH, LOVE}, {CONFIDENT, HAPPY}, {SILLY, LAUGH, HAPPY},       {LAUGH, HAPPY, SILLY},
        {LOVE, HAPPY},        {SURPRISE, HAPPY},  {WORRIED, SAD, SURPRISE},    {SAD},
        {MAD, ROAR},          {ROAR, MAD},        {NEUTRAL, HAPPY, CONFIDENT},
    };
    return kFallbacks[static_cast<int>(type)];
}

Mood PersonalityOf(const std::string& emoteId)
{
    const auto emote = gamestate()->Emotes().GetEmote(emoteId);
    return emote ? Mood(emote->PersonalityType) : std::nullopt;
}

} // namespace

std::optional<std::string> Bot::ChooseEmote(EmotePersonalityType wanted, const std::vector<std::string>& active)
{
    if (active.empty())
        return {};
    for (const EmotePersonalityType type : TypesThatSay(wanted))
        if (const auto emote = std::ranges::find(active, type, PersonalityOf); emote != active.end())
            return *emote;
    return active[Random().Integer(0, static_cast<int>(active.size()))];
}

void Bot::OnScoreEmote(ScoreTypes score)
{
    if (CanShowEmote())
        ShowEmote(MoodAtScore(m_emotePersonality, score, canSwing));
}

void Bot::OnFielderCatchBallEmote()
{
    if (CanShowEmote())
        ShowEmote(MoodAtCatch(m_emotePersonality, canSwing));
}

void Bot::OnPlayerEmoted(const std::string& emoteId)
{
    const bool answers =
        m_emotePersonality == BotEmotePersonalities::RESPOND || m_emotePersonality == BotEmotePersonalities::REACT;
    if (const Mood players = PersonalityOf(emoteId); players && answers && CanShowEmote())
        ShowEmote(MoodInAnswerTo(*players));
}

void Bot::ShowEmote(Mood mood)
{
    if (!mood)
        return;
    if (const auto emote = ChooseEmote(*mood, GameServerManager::GetOpponentStateApi()->Emotes().GetActiveEmotes()))
        StartRoutine(ShowEmoteLater(*emote));
}

Routine Bot::ShowEmoteLater(std::string emoteId)
{
    co_await Seconds{Random().Between(kShortestDelay, kLongestDelay)};
    if (IsInhibited())
        co_return;
    m_matchManager->MatchHud->emotePanel->PresenteEmote(1, emoteId);
    m_emoteCooldownRemaining = m_emoteCooldown;
}
