/*
 * Shows the active race with its pots, its ranking or challenges and the time left, and explains
 * its tiers and bats in a second popup. A refresh of the screen runs the dialog's Show, which
 * looks up the race, refills the open tab and restarts the countdown. The tabs rely on the race id
 * that Show has stored. When the countdown ends, both popups are closed. The rules popup looks up
 * the active race for itself whenever it is shown.
 */
#include "client/ui/modes/race/BigSwingRacePopupScreen.h"

#include "client/common/Localization.h"
#include "client/rules/competition/MetagameFunctions.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/core/state/LeaderboardStateData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/BatWidgets.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/race/TierChallenge.h"
#include "client/ui/modes/race/TrackWidget.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Rounding.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Application.h"

REGISTER_CLASS(BigSwingRacePopupDialog);
REGISTER_CLASS(BigSwingRacePopupScreen);
REGISTER_CLASS(TierInfo);
REGISTER_CLASS(BigSwingRaceRulesPopupDialog);
REGISTER_CLASS(BigSwingRaceRulesPopupScreen);

using namespace GameServer;
using RaceBoard = MetagameLeaderboardStateData;

namespace {

constexpr int kChallengesTab = 1;

} // namespace

void BigSwingRacePopupScreen::OnRefresh()
{
    GamePopup::OnRefresh();
    m_dialog->Show(false);
}

void BigSwingRacePopupDialog::OnWake()
{
    m_tabSystem->onTabSwitched.Add(this, &BigSwingRacePopupDialog::OnTabSwitched);
}

void BigSwingRacePopupDialog::Show(bool forceUpdate)
{
    if (forceUpdate || Application::IsDevelopment())
        QSDKLocalCache::ForceUpdate<RaceBoard>(true);
    m_metagameId = gamestate()->Metagame().GetActiveMetagame();
    // Without a race or a league there is nothing to fill in, so the popup closes before the lines
    // below ask for either.
    if (m_metagameId.empty() || !RaceBoard::IsCurrentLeagueIndexAvailable())
        return BigSwingRacePopupScreen::Close();

    // If the pot has no such entry, the text stays as it was.
    if (const int64_t* pot = RaceBoard::Instance->RewardPot.Find("Regular"))
        m_coinPotText->SetText(ToText(*pot, "N0"));
    m_famePotText->SetText(Format("{0:N0}", gamestate()->Metagame().GetScore(m_metagameId)));
    // Called by hand, since a refresh has to refill the open tab without a switch having taken
    // place.
    OnTabSwitched(m_tabSystem->CurrentTabIndex(), 0);

    CalloutScreen::Hide();
    if (CalloutManager::BigSwingRaceFTUE()) {
        gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitedBigSwingRaceScreen{});
        BigSwingRaceRulesPopupScreen::Show(true);
    }
    // Show runs again on every refresh, and without this each run would leave another countdown
    // behind.
    m_timeLeftRoutine.Stop();
    m_timeLeftRoutine = StartRoutine(CloseAt(gamestate()->Metagame().GetActiveEndTime()));
}

void BigSwingRacePopupDialog::OnInfoButtonPressed()
{
    // The countdown may be a second behind.
    if (!gamestate()->Metagame().GetActiveMetagame().empty())
        BigSwingRaceRulesPopupScreen::Show(true);
}

void BigSwingRacePopupDialog::ForceRefresh()
{
    QSDKLocalCache::ForceUpdate<RaceBoard>(true);
    RaceBoard::UpdateSortedTeams();
}

void BigSwingRacePopupDialog::OnTabSwitched(int tabIndex, int)
{
    // Whatever its index, a tab other than the challenges shows the ranking.
    tabIndex == kChallengesTab ? ShowTierChallenges() : ShowRanking();
}

void BigSwingRacePopupDialog::ShowRanking() const
{
    const auto tiers =
        RaceTiers::Divide(RaceBoard::Instance->CurrentSortedTeams(), RaceTiers::Thresholds(m_metagameId));
    for (int tier = 0; tier < std::ssize(m_tracks); ++tier) {
        // Tracks and tiers need not match in number: with 5 tracks and 3 tiers the last two tracks
        // are hidden, and tiers beyond the last track are not shown.
        m_tracks[tier]->Owner()->SetActive(tier < std::ssize(tiers));
        if (tier < std::ssize(tiers))
            m_tracks[tier]->SetupTrack(tiers[tier], tier, RaceBoard::GetCurrentLeagueRank(), true);
    }
}

void BigSwingRacePopupDialog::ShowTierChallenges() const
{
    RectTransformExtension::DestroyChildren(m_contentTransform);
    const auto state = gamestate();
    const MetagameFunctions race = state->Metagame();
    // Where no progress is found, a default one lets the blocks be set up all the same.
    const MetagameTierProgress progress = race.GetTierChallengeProgress(m_metagameId).value_or(MetagameTierProgress());

    std::vector<Ref<ITierChallengeBlock>> blocks;
    for (const ITierChallengeBlock::Tier& tier : race.GetTiers(m_metagameId)) {
        if (tier.Challenges.empty())
            continue;
        const bool isGroup = tier.Challenges.size() > 1;
        blocks.push_back(
            Instantiate(isGroup ? m_tierChallengeGroupTemplate : m_tierChallengeTemplate, m_contentTransform));
        // The number counts the blocks made so far, not the tiers: if the first of three tiers has
        // no challenges, the other two become 1 and 2.
        blocks.back()->Init(static_cast<int>(blocks.size()), tier, progress);
    }
    // Done in a second pass, which keeps the order among the complete ones: with A and C complete,
    // A, B, C becomes B, A, C. The numbers stay as they were given.
    for (const Ref<ITierChallengeBlock>& block : blocks)
        if (block->IsComplete())
            block->Owner()->MoveToLast();
}

Routine BigSwingRacePopupDialog::CloseAt(DateTime end)
{
    co_await Tournaments::CountDown(m_timerText, end);
    // In this order, or uncovering it would set it up again.
    BigSwingRacePopupScreen::Close();
    // The rules may not have been opened, or may be closed already.
    if (const auto rules = BigSwingRaceRulesPopupScreen::Instance(); rules && rules->Owner()->IsActiveSelf())
        BigSwingRaceRulesPopupScreen::Close();
}

void TierInfo::Setup(const std::string& metagameId, int tier)
{
    const std::vector<RaceTiers::Threshold> thresholds = RaceTiers::Thresholds(metagameId);
    // A race with fewer tiers hides the widget, and the return below keeps the lookups within
    // range.
    Owner()->SetActive(tier < std::ssize(thresholds));
    if (tier >= std::ssize(thresholds))
        return;
    m_tierIcon->SetSpriteName(Tuning::uiVisual()->BigSwingRace.TrackWidget.SmallTierIcons.at(tier));
    m_percentileText->SetText(
        Format(Localization::Get("PENNANT_RACE_LEADER_BOARD_PERCENT"), RaceTiers::RankBound(thresholds[tier])));
    // Rounded down, so a factor of 0.335 is shown as 33.
    m_descriptionText->SetText(
        Format(Localization::Get("BIG_SWING_RACE_BAG_PORTION_TEXT"), RoundDown(thresholds[tier].RewardFactor * 100.f)));
}

void BigSwingRaceRulesPopupScreen::Show(bool showCloseButton)
{
    const Ref<BigSwingRaceRulesPopupScreen> screen = Open();
    screen->closeButton->Owner()->SetActive(showCloseButton);
    screen->m_rulesPopupDialog->Show();
}

void BigSwingRaceRulesPopupDialog::Show()
{
    const std::string metagameId = gamestate()->Metagame().GetActiveMetagame();
    for (int tier = 0; tier < std::ssize(m_tierInfos); ++tier)
        m_tierInfos[tier]->Setup(metagameId, tier);
    ShowBats(metagameId);
    SetPage(0);
}

void BigSwingRaceRulesPopupDialog::ShowBats(const std::string& metagameId) const
{
    const auto state = gamestate();
    std::vector<std::string> bats = state->Metagame().GetBatIds(metagameId);
    // The default bat takes slot 0 and moves the race's own bats up by one. With two of those and
    // four slots, slots 0 to 2 are filled and slot 3 is hidden.
    bats.insert(bats.begin(), state->Bats().GetDefaultBat());
    for (size_t slot = 0; slot < m_batCardWidgets.size(); ++slot) {
        m_batCardWidgets[slot]->Owner()->Parent()->SetActive(slot < bats.size());
        if (slot >= bats.size())
            continue;
        m_batCardWidgets[slot]->Setup(bats[slot]);
        m_batCardWidgets[slot]->SetHighlighted(false);

        const std::optional<BatBonus> bonus = state->Metagame().GetBatBonus(metagameId, bats[slot]);
        // A bat without a bonus gets default values here, a different term for the win text and no
        // visible loss text.
        const auto [win, loss] = bonus.value_or(BatBonus());
        const char* winTerm = bonus ? "BIG_SWING_RACE_BAT_WIN_BONUS" : "BIG_SWING_RACE_BAT_NO_BONUS";
        // Rounding toward zero shows 12.7 as 12 and -12.7 as -12, so neither is overstated.
        m_winBonusTexts.at(slot)->SetText(Format(Localization::Get(winTerm), RoundTowardZero(win)));
        m_lossBonusTexts.at(slot)->Owner()->Parent()->SetActive(bonus.has_value());
        m_lossBonusTexts[slot]->SetText(
            Format(Localization::Get("BIG_SWING_RACE_BAT_LOSS_BONUS"), RoundTowardZero(loss)));
    }
}

void BigSwingRaceRulesPopupDialog::OnOkButtonClicked()
{
    // With two pages, the first press shows page 1 and the second closes the popup.
    if (m_currentPage + 1 < std::ssize(m_pages))
        SetPage(m_currentPage + 1);
    else
        BigSwingRaceRulesPopupScreen::Close();
}

void BigSwingRaceRulesPopupDialog::SetPage(int page)
{
    m_currentPage = page;
    // Going through all pages leaves just the chosen one visible, whichever was shown before.
    // There has to be an indicator for each page, or at() throws.
    for (int each = 0; each < std::ssize(m_pages); ++each) {
        m_pages[each]->SetActive(each == page);
        m_pageIndicators.at(each)->SetColor(each == page ? m_selectedPage : m_nonSelectedPage);
    }
    m_okButtonText->SetText(Localization::Get(page == 0 ? "HUD_NEXT_PLAYER_TEXT" : "CLOSE_TEXT"));
}
