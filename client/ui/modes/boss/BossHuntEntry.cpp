/*
 * Takes a player from a hunt's rules to a difficulty and into the hunt, both solo and with a club.
 * The rules screen opens the list for its own kind of hunt; the list fills one row per difficulty
 * and gets the tapped one back through a callback. The solo list asks for confirmation, runs its
 * command and looks at the result at once, while the club's list sends its command and looks when
 * the answer comes in. Either way the entry counts if the state then holds a selected difficulty
 * for the event; if not, the refusal popup appears.
 */
#include "client/ui/modes/boss/BossHuntEntry.h"

#include "client/common/CommonUtils.h"
#include "client/common/Localization.h"
#include "client/common/StringFormatExtensions.h"
#include "client/rules/competition/BossHuntFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/LoadingScreen.h"
#include "client/ui/framework/currency/CurrencyText.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/framework/texts/TimerText.h"
#include "client/ui/modes/BossHuntTuning.h"
#include "client/ui/modes/Tournaments.h"
#include "client/ui/modes/boss/BossHuntProgressBar.h"
#include "client/ui/modes/boss/ClanBossHuntScreen.h"
#include "client/ui/modes/difficulty/SelectDifficulty.h"
#include "engine/base/Lists.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(BossHuntRulesPopupScreen);
REGISTER_CLASS(ClanBossHuntRulesPopupScreen);
REGISTER_CLASS(BossHuntDifficultyWidget);
REGISTER_CLASS(BossHuntSelectDifficultyScreen);
REGISTER_CLASS(ClanBossHuntSelectDifficultyScreen);

using namespace GameServer;

void BossHuntRulesBase::SetupScreen()
{
    BossHuntMenu::SetupScreen();
    m_minionImage->SetSpriteName(Visuals()->eventMinion);
}

void BossHuntRulesBase::OnSelectDifficulty()
{
    // Neither call names an event. The list reads the one that this screen's own Show stored for
    // its kind of hunt.
    IsClanEvent() ? ClanBossHuntSelectDifficultyScreen::Show() : BossHuntSelectDifficultyScreen::Show();
}

void BossHuntDifficultyWidget::Populate(const std::string& eventId, const std::string& eventKey,
                                        const std::string& difficulty,
                                        const Callback<const std::string&>& onSelectCallback, bool isClanEvent,
                                        bool isInLeague)
{
    m_difficulty = difficulty;
    m_onSelectCallback = onSelectCallback;
    const auto player = gamestate();
    const BossHuntFunctions hunt = player->BossHunt();
    const BossHuntTuning::DifficultyInfo info =
        Tuning::GetBossHuntVisualTuning(hunt.GetVisualKey(eventKey, isClanEvent))->GetVisualDifficultyInfo(difficulty);
    // A club's hunt has no level to meet, so the 0 is a filler that is not shown. In a solo hunt
    // the exact level is enough: a team at 5 opens a difficulty that requires 5, a team at 4 does
    // not.
    const int level = isClanEvent ? 0 : hunt.GetRequiredTeamLevelForDifficulty(eventKey, difficulty);
    const bool isOpen = isClanEvent ? isInLeague : player->Cards().GetTeamLevel() >= level;

    for (const Ref<Graphic>& image : coloredImages)
        image->SetColor(isOpen ? info.DifficultyColor : lockedColor);
    // A locked row loses its button altogether, and keeps its texts, price and rewards for
    // reading.
    selectButton->SetActive(isOpen);
    selectButtonText->SetText(Localization::Get(isClanEvent ? "GENERIC_OK" : "SELECT_TEXT"));
    difficultyText->SetText(Translations::Text(info.TitleLoc));
    requirementText->SetText(isClanEvent ? Translations::Text(info.TitleLoc)
                                         : Tournaments::RequirementText("BOSS_HUNT_XP_REQUIREMENT_TEXT", level));
    // A cost without regular coins is shown as 0.
    const int64_t coins =
        hunt.GetMatchCostForDifficulty(eventKey, difficulty, isClanEvent).ValueOr(CurrencyType::Regular, 0);
    costText->SetPrice(CurrencyType::Regular, StringFormatExtensions::FormatPrice(static_cast<double>(coins)));
    rewardsList->Populate(eventId, eventKey, difficulty, isClanEvent);
}

void BossHuntSelectDifficultyBase::SetupScreen()
{
    BossHuntMenu::SetupScreen();
    // Setup runs again on each refresh. Without this stop the old countdown would go on writing to
    // the same text beside the new one.
    m_timer.Stop();
    // The end is worked out anew from the time left, so for an event that is over it is the
    // present moment and not one in the past.
    m_timer = StartRoutine(Tournaments::CountDown(m_timerText, ServerTime::UtcNow() + TimeLeft(),
                                                  Localization::Get("EVENT_ENDS_IN_TEXT")));
}

Ref<SceneObject> BossHuntSelectDifficultyBase::ListDifficulties(const std::vector<std::string>& difficulties,
                                                                const std::string& ofOwnLeague)
{
    // The lambda borrows the arguments by reference, so it has to have run for all rows before
    // this method returns. The solo screen leaves the league at its default, which does no harm,
    // since a solo row goes by the team's level and ignores the flag.
    m_difficultyList->Populate(difficulties, [&](const std::string& difficulty, Ref<SceneObject> row) {
        row->GetComponent<BossHuntDifficultyWidget>()->Populate(
            Current().id, Current().key, difficulty, {this, &BossHuntSelectDifficultyBase::OnSelectDifficulty},
            IsClanEvent(), difficulty == ofOwnLeague);
    });
    // Rows stand in the order of the difficulties, so an index into one list finds its partner in
    // the other. A league that is not listed gives a negative index, and the club's screen
    // therefore tests the row before it scrolls.
    return m_difficultyList->GetSpawnedItemAtIndex(IndexOf(difficulties, ofOwnLeague));
}

void BossHuntSelectDifficultyScreen::SetupScreen()
{
    BossHuntSelectDifficultyBase::SetupScreen();
    ListDifficulties(Hunt().GetAllDifficulties(Current().key));
}

void BossHuntSelectDifficultyScreen::OnSelectDifficulty(const std::string& difficulty)
{
    // The answer comes after this method has returned, so the difficulty is captured as a copy. A
    // "no" changes nothing and leaves the list open.
    const auto onAnswer = [this, difficulty](bool confirm) {
        if (confirm)
            Enter(difficulty);
    };
    SelectDifficultyConfirmPopup::Show({this, onAnswer});
}

void BossHuntSelectDifficultyScreen::Enter(const std::string& difficulty)
{
    gamestate()->ExecuteCommand(CommandApi::EnterBossHuntEvent{
        .eventKey = Current().key, .eventId = Current().id, .eventDifficulty = difficulty});
    // Success is read back from the state and not from the command, so the solo command must have
    // taken effect by the time ExecuteCommand returns.
    Hunt().GetSelectedDifficulty(Current().id, false).empty() ? ShowRefusal() : BossHuntScreen::Show();
}

void ClanBossHuntSelectDifficultyScreen::SetupScreen()
{
    BossHuntSelectDifficultyBase::SetupScreen();
    const auto keyOf = [this](int division) { return Hunt().GetClanDifficultyKeyForDivision(Current().key, division); };
    std::vector<std::string> keys;
    // Several divisions may share a difficulty, and each is listed once, at its first division:
    // divisions with the keys A, A, B, B, C give the rows A, B, C.
    for (int division = 0; division < gamestate()->Clubs().GetLeagueCount(); ++division)
        if (IndexOf(keys, keyOf(division)) < 0)
            keys.push_back(keyOf(division));
    if (const Ref<SceneObject> row = ListDifficulties(keys, keyOf(ClubStateData::GetCurrentDivision())))
        StartRoutine(ScrollToDifficulty(row));
}

Routine ClanBossHuntSelectDifficultyScreen::ScrollToDifficulty(Ref<SceneObject> row)
{
    // The rows need a frame to find their places.
    co_await NextFrame{};
    // Centers the row in the view: the row is measured within its parent, which holds the whole
    // list, and against the visible part.
    const Vector2 centered = CommonUtils::GetCenteredNormalizedPosition(row->GetComponent<RectTransform>(),
                                                                        row->Parent()->GetComponent<RectTransform>(),
                                                                        m_scrollRect->GetRectTransform(), m_scrollRect);
    // Rows near the ends cannot be centered without scrolling past the list, so a result such as
    // 1.2 is held at 1.
    m_scrollRect->SetNormalizedPosition(Axis::Vertical, std::clamp(centered.y, 0.0f, 1.0f));
}

// The tapped difficulty is dropped because the command has no field for it.
void ClanBossHuntSelectDifficultyScreen::OnSelectDifficulty(const std::string&)
{
    gamestate()->ExecuteCommand(CommandApi::EnterClanBossHuntEvent{});
    // Waits under the command's own name. The content of the answer is ignored: its arrival is the
    // signal to look at the state.
    RewardClaims::AwaitRewards("EnterClanBossHuntEvent", {this, [this](const auto&) { OnEntryAnswered(); }});
    LoadingScreen::Show(Localization::Get("LEADERBOARD_ENTRY_LOADING"), false);
}

void ClanBossHuntSelectDifficultyScreen::OnEntryAnswered()
{
    // Both must hold. A recorded difficulty alone is not enough if the player is no longer with
    // the original club.
    const bool hasEntered = !Hunt().GetSelectedDifficulty(Current().id, true).empty() && ClubHunt::IsWithOriginalClub();
    hasEntered ? ClanBossHuntScreen::Show() : ShowRefusal();
}
