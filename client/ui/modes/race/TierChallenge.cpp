/*
 * Fills the rows that show how far the player is with a tier's challenges. A single row shows one
 * challenge with its progress and rewards. A group creates one such row for each challenge,
 * handing it a tier cut down to that challenge, and then counts the completed rows for its own
 * progress text.
 */
#include "client/ui/modes/race/TierChallenge.h"

#include "client/common/Localization.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Log.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(ITierChallengeBlock);
REGISTER_CLASS(TierChallenge);
REGISTER_CLASS(TierChallengeGroup);

using GameServer::MetagameTierProgress;

namespace {

// The keys must match the tuning's challenge types exactly. A type that is not listed here logs an
// error and leaves the description empty.
constexpr std::pair<std::string_view, const char*> kDescriptions[] = {
    {"Wins", "TIER_CHALLENGES_TYPE_1"},
    {"HomeRuns", "TIER_CHALLENGES_TYPE_2"},
    {"DoubleHomeRuns", "TIER_CHALLENGES_TYPE_3"},
};

std::string Describe(const std::string& type, int target)
{
    // The last argument is a plural ending for the term: a target of 1 passes nothing, a target of
    // 3 passes "s".
    for (const auto& [known, term] : kDescriptions)
        if (known == type)
            return Format(Localization::Get(term), target, target < 2 ? "" : "s");
    Log::Error("Invalid challenge type: " + type);
    return {};
}

std::string TierName(int tier)
{
    return Format(Localization::Get("TIER_CHALLENGES_TIER_TEXT"), tier);
}

} // namespace

void TierChallenge::MarkFields(Marks<TierChallenge>& marks)
{
    marks[&TierChallenge::m_claimButton].EmptyByDefault();
}

void TierChallenge::Init(int tier, const Tier& tierData, const MetagameTierProgress& progress)
{
    // The tier must have at least one challenge; further ones are ignored here.
    const auto& [type, target] = *tierData.Challenges.begin();
    m_tierText->SetText(TierName(tier));
    m_challengeText->SetText(Describe(type, target));

    // Progress is capped, so 7 out of 5 shows as 5 out of 5 and equality is enough to mean
    // complete.
    const int done = std::min(progress[type], target);
    m_isComplete = done == target;
    // A complete row skips the division, which also covers a target of 0.
    m_progressSlider->SetProgress(m_isComplete ? 1 : static_cast<float>(done) / static_cast<float>(target));
    m_progressText->SetText(Format(Localization::Get("GAME_MODE_HIT_RATIO_SCORE"), done, target));

    const int64_t* coins = tierData.Rewards->Currency.Find("Regular");
    m_coinRewardText->SetText(ToText(coins ? *coins : 0));
    m_fameRewardText->SetText(ToText(tierData.Rewards->Score));

    const auto& looks = Tuning::uiVisual()->BigSwingRace.TierChallenge;
    m_background->SetColor(m_isComplete ? looks.CompletedBackground : looks.DefaultBackground);
    m_claimedOverlay->SetActive(m_isComplete);
    m_goButton->SetActive(!m_isComplete);
    if (m_claimButton)
        m_claimButton->SetActive(false);
}

void TierChallenge::OnGoButtonPressed()
{
    WorldSelectScreen::Show();
}

void TierChallengeGroup::Init(int tier, const Tier& tierData, const MetagameTierProgress& progress)
{
    for (const auto& [type, target] : tierData.Challenges) {
        // A row reads only the first challenge it is given, so each gets a tier holding just one.
        // The rewards go along whole, not divided among the rows.
        Tier single{.Rewards = tierData.Rewards};
        single.Challenges.Add(type, target);
        m_tierChallenges.push_back(Instantiate(m_tierChallengeTemplate, m_tierChallengeContainer));
        m_tierChallenges.back()->Init(tier, single, progress);
    }
    m_tierText->SetText(TierName(tier));
    // The count has to follow the loop, because a row knows whether it is complete only after its
    // own Init.
    m_progressText->SetText(Format(Localization::Get("TIER_CHALLENGES_COMPLETED_PROGRESS"), CompletedChallenges(),
                                   std::ssize(m_tierChallenges)));
}

int TierChallengeGroup::CompletedChallenges() const
{
    return static_cast<int>(std::ranges::count_if(m_tierChallenges, [](const auto& row) { return row->IsComplete(); }));
}
