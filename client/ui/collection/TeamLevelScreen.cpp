#include "client/ui/collection/TeamLevelScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/competition/GameModeFunctions.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/ui/collection/TeamLevelDetailsWidget.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/worlds/ModeUnlockedScreen.h"
#include "client/ui/social/clubs/ClubsUnlockedScreen.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Preferences.h"
#include "engine/render/Particles.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

REGISTER_CLASS(TeamLevelScreen);

using namespace GameServer;

namespace {

constexpr int kBarSteps = 1000;
constexpr float kFullLevelBarSeconds = 40;

TeamStanding Known()
{
    return ReadJson<TeamStanding>(Json::Parse(Preferences::GetText(TeamLevelScreen::kKnownPreference, "{}")),
                                  Dialect::Plain);
}

void SetKnown(const TeamStanding& standing)
{
    Preferences::SetText(TeamLevelScreen::kKnownPreference, WriteJson(standing, Dialect::Plain).ToText());
}

// The share of the track that one level takes.
float Segment(const CardFunctions& cards)
{
    return 1.0f / static_cast<float>(cards.GetTeamLevelCount() - 1);
}

float TrackPosition(const CardFunctions& cards, int level, int64_t xp)
{
    if (level >= cards.GetTeamLevelCount() - 1)
        return 1;
    const int start = cards.GetTeamXPRequirementForLevel(level);
    const int span = cards.GetTeamXPRequirementForLevel(level + 1) - start;
    return Segment(cards) * (static_cast<float>(level) + static_cast<float>(xp - start) / static_cast<float>(span));
}

// Level 0 has only the half segment ahead of the first entry's middle.
float BarFill(const CardFunctions& cards, int level, int64_t xp)
{
    const float position = TrackPosition(cards, level, xp);
    return level == 0 ? position / 2 : position - Segment(cards) / 2;
}

bool OpensBossHunt(int levelBefore, int levelNow)
{
    const OpEventInfo event = ActiveEvent::Any();
    if (!event.IsValid() || event.modeType != OpsTuningType::BossHunt)
        return false;
    const int required = gamestate()->BossHunt().GetRequiredTeamLevelToUnlockEvent(event.modeKey);
    return levelBefore < required && required <= levelNow;
}

} // namespace

TeamStanding TeamStanding::Now()
{
    return {.teamId = QSDKManager::GetTeamId(),
            .level = gamestate()->Cards().GetTeamLevel(),
            .xp = gamestate()->Cards().GetCurrentTeamXP(),
            .hasGameModes = gamestate()->GameModes().IsModeUnlocked(),
            .hasClubs = gamestate()->Clubs().IsUnlocked()};
}

void TeamLevelScreen::MarkFields(Marks<TeamLevelScreen>& marks)
{
    marks[&TeamLevelScreen::confetti].EmptyByDefault();
}

void TeamLevelScreen::ShowLevelUp(int preLevel, int64_t preXP, int newLevel, int64_t newXP, const std::string&,
                                  bool showGameModeUnlocked, bool, bool showClubsUnlocked)
{
    const Ref<TeamLevelScreen> screen = Open();
    if (!screen)
        return;
    Analytics::updateManagerLevelProgression(preLevel, preXP, newLevel, newXP);
    screen->m_showGameModeUnlocked = showGameModeUnlocked;
    screen->m_showClubsUnlocked = showClubsUnlocked;
    screen->DoLevelUpAnimation(preLevel, newLevel, newXP);
}

void TeamLevelScreen::GetToKnowTeam()
{
    if (Known().teamId != QSDKManager::GetTeamId())
        SetKnown(TeamStanding::Now());
}

void TeamLevelScreen::AttemptShowLevelUp()
{
    const TeamStanding now = TeamStanding::Now();
    const TeamStanding before = Known();
    SetKnown(now);
    if (now.level <= before.level || now.teamId != before.teamId)
        return;
    ShowLevelUp(before.level, before.xp, now.level, now.xp, "", now.hasGameModes && !before.hasGameModes,
                OpensBossHunt(before.level, now.level), now.hasClubs && !before.hasClubs);
    Analytics::AdjustTeamLevelUnlockEvent(now.level);
}

void TeamLevelScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    gamestate()->ExecuteCommand(CommandApi::CalloutState::VisitXPScreen{});
}

void TeamLevelScreen::OnOpen()
{
    GameMenu::OnOpen();
    SetupScreen();
    StartRoutine(CenterCurrentLevel());
}

void TeamLevelScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    SetupScreen();
    // After a claim the next reward may be far down the track. Who only looked into a crate keeps the place.
    if (m_focusLevel != m_shownLevel && FocusedEntry() && FocusedEntry()->IsRewardPending())
        StartRoutine(CenterCurrentLevel());
}

void TeamLevelScreen::OnBackPressed()
{
    const bool hasClubs = std::exchange(m_showClubsUnlocked, false);
    const bool hasGameMode = std::exchange(m_showGameModeUnlocked, false);
    Close();
    if (hasClubs)
        ClubsUnlockedScreen::Show();
    else if (hasGameMode)
        ModeUnlockedScreen::Show();
}

void TeamLevelScreen::SetupScreen()
{
    const CardFunctions cards = gamestate()->Cards();
    m_levelDetailItems.clear();
    rewardsList->PopulateCount(1, cards.GetTeamLevelCount(), [&](int level, Ref<SceneObject> item) {
        m_levelDetailItems.push_back(item->GetComponent<TeamLevelDetailsWidget>());
        m_levelDetailItems.back()->Populate(gamestate(), level);
    });

    const int level = cards.GetTeamLevel();
    const int64_t xp = cards.GetCurrentTeamXP();
    titleText->SetText(Localization::Get("TEAM_LEVEL_TITLE"));
    progressBar->ClearAnimations();
    progressBar->SetProgress(BarFill(cards, level, xp));
    currentXPText->SetText(Format(Localization::Get("CURRENT_TEAM_XP_TEXT"), xp));

    // The first reward that waits, or else the next level.
    const auto waiting = std::ranges::find_if(m_levelDetailItems, [](auto& entry) { return entry->IsRewardPending(); });
    m_focusLevel = waiting == m_levelDetailItems.end() ? level : static_cast<int>(waiting - m_levelDetailItems.begin());
}

Ref<TeamLevelDetailsWidget> TeamLevelScreen::FocusedEntry() const
{
    return m_focusLevel >= 0 && m_focusLevel < std::ssize(m_levelDetailItems) ? m_levelDetailItems[m_focusLevel]
                                                                              : nullptr;
}

Routine TeamLevelScreen::CenterCurrentLevel()
{
    // The entries have their places once the layout has run.
    co_await NextFrame{};
    const Ref<TeamLevelDetailsWidget> entry = FocusedEntry() ? FocusedEntry() : m_levelDetailItems.back();
    const float centred = scrollRect->PositionToCenter(*entry->GetRectTransform()).y;
    co_await Tweens::MoveAnchored(scrollRect->content, Axes::Y(centred), 0.2f);
    m_shownLevel = m_focusLevel;
    co_await NextFrame{};
    UpdateFocus(true);
}

void TeamLevelScreen::UpdateFocus(bool force)
{
    const auto centred = std::ranges::find_if(m_levelDetailItems, [](auto& entry) { return entry->IsCenteredItem(); });
    const int index =
        centred == m_levelDetailItems.end() ? m_centeredLevel : static_cast<int>(centred - m_levelDetailItems.begin());
    if (index < 0 || (index == m_centeredLevel && !force))
        return;

    m_centeredLevel = index;
    const int64_t needed = m_levelDetailItems[index]->GetXPRequired() - gamestate()->Cards().GetCurrentTeamXP();
    encouragementText->SetText(needed < 1 ? Localization::Get("TEAM_LEVEL_REACHED_TEXT")
                                          : Format(Localization::Get("EARN_XP_ENCOURAGEMENT_TEXT"), needed));
}

void TeamLevelScreen::DoLevelUpAnimation(int preLevel, int newLevel, int64_t newXP)
{
    m_focusLevel = newLevel - 1;
    m_centeredLevel = -1;
    titleText->SetText(Localization::Get("TEAM_LEVELED_UP_TEXT"));
    if (const Ref<TeamLevelDetailsWidget> entry = FocusedEntry()) {
        entry->OverrideLevelReachedDisplay(false);
        entry->OverrideRewardClaimedDisplay(false);
        entry->OverrideClaimRewardDisplay(false);
    }

    const CardFunctions cards = gamestate()->Cards();
    const float segment = Segment(cards);
    const int end = RoundDown((TrackPosition(cards, newLevel, newXP) - segment / 2) * kBarSteps);
    progressBar->SetProgress(preLevel == 0 ? segment / 4 : segment * static_cast<float>(preLevel));
    const float seconds = progressBar->AnimateProgress(end, kBarSteps, kFullLevelBarSeconds);
    audioEvents()->cardUpgradeResultsScreen.salarycapincreaseBarBurst.Play();
    StartRoutine(PresentLevelUpRewards(seconds));
}

Routine TeamLevelScreen::PresentLevelUpRewards(float progressBarAnimDuration)
{
    const Ref<TeamLevelDetailsWidget> entry = FocusedEntry();
    co_await Seconds{progressBarAnimDuration};
    if (!entry)
        co_return;

    entry->OverrideLevelReachedDisplay(true);
    audioEvents()->cardUpgradeResultsScreen.salarycapincreaseBarBurst.Play();
    co_await Seconds{entry->DoLevelUpSlamAnim()};
    if (!confetti)
        co_return;
    audioEvents()->cardUpgradeResultsScreen.teamlevelupconfetti.Play();
    confetti->Play();
}
