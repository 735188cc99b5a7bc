/*
 * Shows one world as a page with its stakes, its trophy progress, its win track and the salary cap
 * reward of its stadium. The owner gives the page its index once, and Refresh then draws
 * everything from the game state, beginning with the heading because that settles the index that
 * the rest uses. WorldReward derives from the same index whether its reward is claimed, can be
 * claimed or is out of reach. A claim changes the game state and leaves the display to the next
 * Refresh.
 */
#include "client/ui/hub/worlds/WorldSelectButtonWidget.h"

#include "client/common/Localization.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/crates/slots/WinTrackWidget.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/widgets/OverrideShader.h"
#include "client/ui/framework/widgets/ProgressBar.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/worlds/WorldDetailsScreen.h"
#include "client/ui/hub/worlds/WorldSelectScreen.h"
#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

using namespace GameServer;

REGISTER_CLASS(WorldReward);
REGISTER_CLASS(WorldSelectButtonWidget);

std::string WorldReward::SalaryCapText(int stadium)
{
    // Clamping lets callers ask for the stadium before the first: -1 reads as 0. If the cap is 90
    // and 15 of it was gained in other ways, the text is $75.
    const CardFunctions cards = gamestate()->Cards();
    return Format("${0}", cards.GetSalaryCap(std::max(stadium, 0)) - cards.GetAllAdditionalSalaryCap());
}

void WorldReward::Setup(int worldIndex)
{
    const auto state = gamestate();
    // Without stadium caps in the tuning the whole reward is hidden, and nothing below needs to be
    // set.
    if (!state->Game().UseStadiumSalaryCap())
        return Owner()->SetActive(false);

    m_stadium = worldIndex - 1;
    const int highest = state->Trophies().GetHighestStadiumUnlocked();
    // Exactly one of the three states holds. With 3 as the highest stadium, world 4 (stadium 3) is
    // claimed, and world 5 (stadium 4) is claimable once its world is unlocked and out of reach
    // until then. Stadium 0 has nothing to claim and counts as claimed from the start.
    const bool isClaimed = highest >= m_stadium || m_stadium == 0;
    const bool isOutOfReach = !isClaimed && state->Trophies().IsWorldLocked(worldIndex);
    const bool isClaimable = !isClaimed && !isOutOfReach;

    m_sheen->SetActive(isClaimable);
    m_claimButton->SetInteractable(isClaimable);
    m_claimedCheckmark->SetActive(isClaimed);
    m_unclaimedText->SetActive(!isClaimed);
    m_lockOverlay->SetActive(isOutOfReach);
    // The wiggle repeats without end and Setup runs on every Refresh, so the old one has to stop
    // before another may turn the same lock.
    m_wiggleSequence.Kill();
    if (isOutOfReach)
        StartWiggle();

    // For world 1 this asks for stadium -1, which SalaryCapText reads as 0, so both costs are
    // equal.
    m_beforeCost->SetText(SalaryCapText(m_stadium - 1));
    m_afterCost->SetText(SalaryCapText(m_stadium));
    m_claimedCost->SetText(SalaryCapText(m_stadium));
}

void WorldReward::StartWiggle()
{
    // The turns take 0.9 seconds together and end at 0 degrees, so the lock rests upright during
    // the wait of 4 seconds before the next round.
    constexpr struct {
        float degrees, seconds;
    } kTurns[] = {{-5, 0.175f}, {-10, 0.125f}, {5, 0.175f}, {10, 0.125f}, {-15, 0.125f}, {0, 0.175f}};

    m_wiggleSequence = Tweens::NewSequence();
    for (const auto& turn : kTurns)
        m_wiggleSequence.Append(Tweens::RotateLocal(m_lock, {0, 0, turn.degrees}, turn.seconds));
    m_wiggleSequence.Wait(4).Forever();
}

void WorldReward::Claim()
{
    const auto state = gamestate();
    // A stadium that has been unlocked in the meantime, as by AutoClaimWorldRewards, is not
    // claimed again.
    if (state->Trophies().GetHighestStadiumUnlocked() >= m_stadium)
        return;
    state->ExecuteCommand(CommandApi::SetHighestUnlockedStadium{});
    // The popup belongs to the screen, so a claim needs a WorldSelectScreen to exist. Closing the
    // popup refreshes the pages, and Setup then shows the checkmark.
    WorldSelectScreen::Instance()->ShowWorldRewardPopup(m_stadium);
}

std::string WorldSelectButtonWidget::GetTrophyAmountString(int amount)
{
    // 30 becomes "+30", 0 stays "0", and a loss such as -20 brings its own minus sign.
    return (amount > 0 ? "+" : "") + std::to_string(amount);
}

void WorldSelectButtonWidget::Refresh(const GameState& gamestate)
{
    // This has to be first: it brings the index into range, and each step below looks up its
    // values by that index.
    m_worldIndex = ShowWorldHeading(m_worldIndex, m_worldNameText, m_worldIndexText, m_worldImage);
    m_winTrackHeader->SetText(
        Format(Localization::Get("WIN_TRACK_HEADER"), gamestate->Crates().GetWinTrackRewardThreshold()));
    m_winTrackWidget->Init(gamestate, m_worldIndex);
    ShowStakes(gamestate);
    ShowProgress(gamestate);
    SetLocked(gamestate->Trophies().IsWorldLocked(m_worldIndex));
    m_worldReward->Setup(m_worldIndex);
}

void WorldSelectButtonWidget::ShowStakes(const GameState& gamestate)
{
    const MatchFunctions match = gamestate->Match();
    // The icon is a sprite tag within the text, handed to the button's format as its second
    // argument after the fee.
    const std::string feeIcon = Format(R"(<sprite name="{0}" color="#FFFFFF">)",
                                       gamestate->Energy().IsEnabled() ? "CurrencyEnergy" : "CurrencyRegular");
    m_entryFeeButtonText->SetText(
        Format(Localization::Get("WORLD_SELECT_PLAY_BUTTON"), match.GetEntryFee(m_worldIndex), feeIcon));

    m_trophyWinText->SetText(GetTrophyAmountString(match.GetTrophyWinAmount(m_worldIndex)));
    m_trophyDrawText->SetText(GetTrophyAmountString(match.GetTrophyDrawAmount(m_worldIndex)));
    m_trophyLoseText->SetText(GetTrophyAmountString(match.GetTrophyLoseAmount(m_worldIndex)));
    m_coinsWinText->SetText(std::to_string(match.GetCoinsWinAmount(m_worldIndex)));
    m_medalsWinText->SetText(std::to_string(gamestate->Clubs().GetMedalsWinAmount(m_worldIndex)));
    // Medals are listed for everyone, and the notice beside them appears for players without a
    // club.
    m_medalWinningNoticeText->SetActive(!ClubStateData::IsCurrentPlayerInClub());

    // A team at its highest XP gains nothing more, whatever the world offers. Zero hides the
    // parent object, so that whatever surrounds the number disappears with it.
    const int xp = gamestate->Cards().IsTeamMaxXP() ? 0 : match.GetXPWinAmount(m_worldIndex);
    m_xpWinText->SetText(std::to_string(xp));
    m_xpWinText->Owner()->Parent()->SetActive(xp != 0);
}

void WorldSelectButtonWidget::ShowProgress(const GameState& gamestate)
{
    const TrophyFunctions trophies = gamestate->Trophies();
    // With a threshold of 400 and 340 trophies the message speaks of 60.
    const int64_t missing = trophies.GetWorldUnlockThreshold(m_worldIndex) - trophies.GetTrophyCount();
    m_worldUnlockTrophyCountText->SetText(Format(Localization::Get("WORLD_UNLOCK_PROGRESS_MESSAGE"), missing));

    // The bar has its own pair of numbers from the match rules, apart from the unlock threshold
    // above. The maximum text appears as soon as the bar is full.
    const auto [progress, maximum] = gamestate->Match().GetTrophyWorldProgress(m_worldIndex);
    m_worldTrophyCountProgress->SetProgress(progress, maximum);
    m_maxTrophiesText->SetActive(progress >= maximum);
}

void WorldSelectButtonWidget::SetLocked(bool locked)
{
    // Locking stops play but leaves the rest of the page readable, with its stakes and progress
    // still filled in.
    m_lockedState->SetActive(locked);
    m_stadiumProgressionText->SetActive(!locked);
    m_playButton->SetInteractable(!locked);
    m_overrideShader->ApplyOverride(locked);
}

Routine WorldSelectButtonWidget::DoWinTrackRewardPresentation()
{
    // Hands the track's routine on, so that the screen can wait for its end before it shows the
    // crate.
    return m_winTrackWidget->DoWinTrackRewardPresentation();
}

void WorldSelectButtonWidget::OnInfoButtonClicked()
{
    const OpEventInfo event = ActiveEvent::Unlocked();
    // The details open first and the tournament popup after them. The popup is for players who can
    // equip special bats; others get the details alone.
    WorldDetailsScreen::Show(m_worldIndex);
    if (event.modeType == OpsTuningType::BatTournament && gamestate()->Bats().CanEquipSpecialBats())
        BatTournamentPopupScreen::Show(event.modeKey, event.modeId, event.modeType);
}
