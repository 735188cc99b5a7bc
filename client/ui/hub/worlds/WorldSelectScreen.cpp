/*
 * Lets the player page through the worlds and start a match in one of them. The first opening
 * builds one page for each world from kStartWorld on, and a page's position plus kStartWorld is
 * its world. Page changes come back through ScrollViewUpdated, which keeps m_currentWorldIndex,
 * the arrows and the background in step. A tap on play checks the entry fee, shows it being spent
 * where it is energy, and leads to the match set-up. Win track crates, stadium rewards, a running
 * bat tournament and callouts are laid over this, with touch locks and flags to keep them apart.
 */
#include "client/ui/hub/worlds/WorldSelectScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/audio/SoundEmitter.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/BatTournamentFunctions.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CrateCommands.h"
#include "client/rules/core/commands/EventCommands.h"
#include "client/rules/economy/BatFunctions.h"
#include "client/rules/economy/CrateFunctions.h"
#include "client/rules/economy/EnergyFunctions.h"
#include "client/rules/economy/TrophyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/RewardClaims.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/MatchSetupScreen.h"
#include "client/ui/crates/packs/CardPackImageWidget.h"
#include "client/ui/crates/reveal/OpenCrateScreen.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/framework/TouchBlocker.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/WorldSelectButtonWidget.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "client/ui/modes/battournament/BatTournamentPopupScreen.h"
#include "client/ui/store/CurrencyConversionDynamicOfferPopupScreen.h"
#include "client/ui/store/RefillEnergyPopup.h"
#include "client/ui/store/videos/WatchVideoWidget.h"
#include "engine/base/Finally.h"
#include "engine/controls/PageSnap.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"
#include "engine/tween/Tweens.h"

#include <algorithm>

using namespace GameServer;

REGISTER_CLASS(WorldSelectScreen);

namespace {

const std::string& BackgroundOf(int worldIndex)
{
    // Throws for an index outside the list, so callers pass one that has been clamped or comes
    // from a page.
    return Tuning::worlds()->Worlds.at(worldIndex).worldBackground;
}

void IntroduceBatTournament(const OpEventInfo& event)
{
    BatTournamentPopupScreen::Show(event.modeKey, event.modeId, event.modeType);
    Tuning::menuAudio()->gamemodeunlock.batblitzBegin.Play();
}

void BootToTutorial()
{
    const Ref<HubScreen> hub = HubScreen::Instance() ? HubScreen::Instance() : HubScreen::GetInstance();
    hub->BootToTutorial(true);
}

void RevealWinTrackCrate(const std::optional<GrantedRewards>& rewards)
{
    // Without granted rewards there is nothing to reveal, and the player stays where they are.
    if (rewards)
        OpenCrateScreen::Show(rewards, Tuning::crateVisual()->OfCrate(rewards->rewardId), {},
                              PendingReward::Type::NoType);
}

} // namespace

void WorldSelectScreen::Show()
{
    const Ref<WorldSelectScreen> screen = Open();
    if (!screen)
        return;
    int worldIndex = gamestate()->Trophies().GetCurrentWorldIndex();
    // Goes down to the dearest choice that the player can pay for: from world 6, if 6 and 5 cost
    // too much, to 4. It stops at kStartWorld even when that is too dear as well.
    while (worldIndex > kStartWorld && !gamestate()->Match().CanAffordEntryFee(worldIndex))
        --worldIndex;
    screen->ShowWorld(worldIndex);
    screen->AutoClaimWorldRewards();
    // ShowWorld has settled the index by now, perhaps on another world that has a crate. Setting
    // the picture directly spares the player a fade on opening, because SwapWorldImage finds the
    // right one in place.
    screen->m_backgroundImage->SetSpriteName(BackgroundOf(screen->m_currentWorldIndex));
}

void WorldSelectScreen::Show(const std::string& worldId)
{
    Show(Tuning::worlds()->GetWorldIndexById(worldId));
}

void WorldSelectScreen::Show(int worldIndex)
{
    // The world is taken as asked, whether or not the player can afford it. A waiting crate still
    // takes precedence in ShowWorld.
    if (const Ref<WorldSelectScreen> screen = Open())
        screen->ShowWorld(worldIndex);
}

Ref<RectTransform> WorldSelectScreen::GetBlockingArea(int index)
{
    // Null while there is no screen; an index without an area throws.
    return Instance() ? Instance()->m_blockingAreas.at(index) : nullptr;
}

void WorldSelectScreen::OnFirstOpen()
{
    GameMenu::OnFirstOpen();
    // Worlds before kStartWorld get no page. If it were 1, 12 worlds would make 11 pages, with
    // page 0 showing world 1.
    const int pages = static_cast<int>(Tuning::worlds()->Worlds.size()) - kStartWorld;
    m_worldsPanel->PopulateCount(pages, [&](int page, Ref<SceneObject> item) { AddWorld(kStartWorld + page, item); });
    m_scrollSnap->onPageChanged.Add(this, &WorldSelectScreen::ScrollViewUpdated);
}

void WorldSelectScreen::AddWorld(int worldIndex, Ref<SceneObject> item)
{
    const Ref<WorldSelectButtonWidget> page = item->GetComponent<WorldSelectButtonWidget>();
    const Ref<Button> play = page->GetPlayButton();
    // The handler holds its own world index, so a tap means the page that was tapped even if
    // m_currentWorldIndex is on another one.
    play->onClick.Add(this, [this, worldIndex, play] { OnWorldButtonClicked(worldIndex, play->GetTransform()); });
    page->CreateWorld(worldIndex);
    // ShowWorld finds a page at world - kStartWorld, so the pages have to be added in the order of
    // their worlds.
    m_worlds.push_back(page);
}

void WorldSelectScreen::OnOpen()
{
    GameMenu::OnOpen();
    EventManager::Raise(GameEvents::SetDynamicHeaderCurrencyEvent("Energy"));
    CheckForOpEvents(true);
    // RefreshWorlds hides any callout, so it has to run before PointAtFreeCoins shows one.
    RefreshWorlds();
    UpdateTrophyCount();
    CheckCallouts();
    PointAtFreeCoins();
    if (Tutorial::GetMatchCount() == 2)
        StartRoutine(DelayedEnabled());
    m_winTrackCollectOverlay->SetActive(false);
}

void WorldSelectScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    HeaderPanelWidget::ResetEnergy();
    // False keeps the tournament's introduction from appearing again with each refresh.
    CheckForOpEvents(false);
    RefreshWorlds();
    UpdateTrophyCount();
    AutoClaimWorldRewards();
    CheckCallouts();
}

void WorldSelectScreen::OnBackPressed()
{
    // The header has counted down a fee that will not be paid now.
    if (m_inPresentation)
        HeaderPanelWidget::ResetEnergy();
    Close();
}

void WorldSelectScreen::CheckForOpEvents(bool firstOpen)
{
    const OpEventInfo event = ActiveEvent::Unlocked();
    const bool isBatTournament = event.modeType == OpsTuningType::BatTournament;
    // A tournament may run without the player being able to take part. The banner and the game
    // mode follow the event alone; the video offer, the introduction and the command depend on
    // taking part.
    const bool takesPart = isBatTournament && gamestate()->Bats().CanEquipSpecialBats();
    m_activeGameModeInWorldSelect = isBatTournament ? OpsTuningType::BatTournament : OpsTuningType::Invalid;
    m_opBanner->SetActive(isBatTournament);
    m_watchAdWidget->VideoButtonStateHelper(!takesPart && gamestate()->Energy().ShouldShowVideo());
    // Each opening and refresh comes through here, so the earlier wait is stopped before a new one
    // begins. Otherwise waits would pile up, and one for an old event could go on.
    m_tournamentEnd.Stop();
    if (isBatTournament)
        m_tournamentEnd = StartRoutine(AwaitTournamentEnd(event));
    if (!takesPart)
        return;

    if (firstOpen && gamestate()->BatTournament().ShouldShowIntroPopup(event.modeId))
        IntroduceBatTournament(event);
    gamestate()->ExecuteCommand(
        CommandApi::UpdateBatTournamentMode{.tournamentKey = event.modeKey, .tournamentId = event.modeId});
}

// The event is taken by value because the routine outlives the caller's local variable.
Routine WorldSelectScreen::AwaitTournamentEnd(OpEventInfo event)
{
    co_await Until([&] { return !event.IsRunning(ServerTime::UtcNow()); });
    // Looks at the events afresh, which removes the banner and resets the game mode if no
    // tournament has followed.
    CheckForOpEvents(false);
}

void WorldSelectScreen::OnOpBannerInfoButtonClicked()
{
    // The event is asked for at the tap, so a tap after the tournament has ended shows nothing.
    if (const OpEventInfo event = ActiveEvent::Unlocked(); event.modeType == OpsTuningType::BatTournament)
        IntroduceBatTournament(event);
}

void WorldSelectScreen::RefreshWorlds()
{
    for (const Ref<WorldSelectButtonWidget> page : m_worlds)
        page->Refresh(gamestate());
    CalloutScreen::Hide();
}

void WorldSelectScreen::UpdateTrophyCount()
{
    m_totalTrophiesText->SetText(std::to_string(gamestate()->Trophies().GetTrophyCount()));
}

void WorldSelectScreen::PointAtFreeCoins()
{
    // The hint is for players who cannot pay even for the first world.
    if (!CalloutManager::FreeCurrencyCheck() || gamestate()->Match().CanAffordEntryFee(kStartWorld))
        return;
    // Half the height above the button's origin: for a height of 80 the point is at y 40, which is
    // the upper edge when the pivot is in the middle.
    const Vector3 top = m_watchAdButton->PointToWorld({0, m_watchAdButton->Size().y / 2, 0});
    CalloutScreen::Show(CalloutItemOrientation::BOTTOM_LEFT, top, "FreeCoins", 0.5f);
}

void WorldSelectScreen::CheckCallouts()
{
    StartRoutine(DoCheckCallouts());
}

Routine WorldSelectScreen::DoCheckCallouts()
{
    // Touches are held back during the wait, so that no tap changes the screen just before a
    // highlight appears. The lock is given up by hand, ahead of the routine's end, because the
    // highlight itself waits for a tap.
    TouchBlocker::LockReference lock = m_touchBlocker->Lock();
    co_await Seconds{0.6f};
    lock.Dispose();
    // A highlight would take the taps from a reward that waits to be collected.
    const bool isCovered = m_winTrackCollectOverlay->IsActiveInHierarchy() || m_worldRewardPopup->IsActiveInHierarchy();
    // All of this is asked after the wait, since another menu or a reward may have come up in the
    // meantime.
    if (MenuManager::GetTopMenu() == Instance() && !isCovered &&
        (CalloutManager::MatchPromptCheck() || CalloutManager::MatchPrompt2Check()))
        CalloutScreen::ShowHighlight(CurrentPage()->GetPlayButton()->GetComponent<RectTransform>(), 0,
                                     CalloutScreen::kTapToDismiss);
}

Routine WorldSelectScreen::DelayedEnabled()
{
    // ScrollToWorld waits one frame before it turns the page. Waiting two lets that happen before
    // scrolling by hand is switched off.
    co_await NextFrame{};
    co_await NextFrame{};
    m_scrollSnap->GetComponent<ScrollView>()->SetEnabled(false);
}

void WorldSelectScreen::ShowWorld(int worldIndex)
{
    const int lastWorld = kStartWorld + static_cast<int>(m_worlds.size()) - 1;
    // Needs at least one page, or the upper bound would lie below the lower one.
    m_currentWorldIndex = std::clamp(worldIndex, kStartWorld, lastWorld);
    bool hasCrate = false;
    for (int world = kStartWorld; world <= lastWorld; ++world) {
        // The pages grow from nothing one after another: world 1 starts after 0.1 seconds, world 2
        // after 0.15.
        Tweens::Scale(m_worlds[world - kStartWorld]->GetTweenRoot(), 0, 0.2f)
            .From()
            .With(Ease::OutBack)
            .Delay(static_cast<float>(world + 1) * 0.05f);
        // A crate overrides the world that was asked for. With crates in worlds 3 and 5 the loop
        // ends on 5, the highest.
        if (gamestate()->Crates().CanClaimWinTrackCrate(world)) {
            m_currentWorldIndex = world;
            hasCrate = true;
        }
    }
    // Only one of the two is started, as the crate presentation does its own scrolling.
    StartRoutine(hasCrate ? DoWinTrackCratePresentation() : ScrollToWorld(m_currentWorldIndex));
}

Routine WorldSelectScreen::ScrollToWorld(int worldIndex)
{
    co_await NextFrame{};
    // Pages count from 0 and worlds from kStartWorld. The index and the arrows are updated when
    // the page change is reported.
    m_scrollSnap->ChangePage(worldIndex - kStartWorld);
}

void WorldSelectScreen::OnClickPreviousWorldButton()
{
    m_scrollSnap->PreviousPage();
}

void WorldSelectScreen::OnClickNextWorldButton()
{
    m_scrollSnap->NextPage();
}

void WorldSelectScreen::ScrollViewUpdated(int page)
{
    // The reverse of the sum in ScrollToWorld.
    m_currentWorldIndex = kStartWorld + page;
    m_previousButton->Owner()->SetActive(page > 0);
    // Of 11 pages the last is page 10, where 10 + 1 is no longer below 11 and the arrow goes.
    m_nextButton->Owner()->SetActive(page + 1 < std::ssize(m_worlds));
    // A fade that is under way looks at m_currentWorldIndex again before it ends, so a second one
    // is not needed and would fight over the same image.
    if (!m_backgroundFade)
        StartRoutine(SwapWorldImage());
}

Routine WorldSelectScreen::SwapWorldImage()
{
    m_backgroundFade = true;
    // Runs however the routine ends. If the flag stayed set, no later page would change the
    // background, and a fade cut short would leave the cover visible.
    const Finally end([&] {
        m_backgroundFade = false;
        if (!m_fadeImage)
            return;
        Tweens::KillAll(m_fadeImage);
        m_fadeImage->SetAlpha(0);
    });
    // The player may have turned another page meanwhile.
    while (m_backgroundImage->spriteName() != BackgroundOf(m_currentWorldIndex)) {
        co_await Tweens::Fade(m_fadeImage, 1, 0.25f).With(Ease::Linear);
        // Swapped while the cover hides it. The index is read after the fade, so turning from
        // world 2 by 3 to 4 within a quarter of a second goes straight to the picture of 4.
        m_backgroundImage->SetSpriteName(BackgroundOf(m_currentWorldIndex));
        co_await Tweens::Fade(m_fadeImage, 0, 0.25f).With(Ease::Linear);
    }
}

void WorldSelectScreen::OnWorldButtonClicked(int worldIndex, Ref<Transform> button)
{
    // A second tap while the fee is being shown would start a second presentation and open the
    // next step twice.
    if (m_inPresentation)
        return;
    GameManager::PreMatch().worldId = worldIndex;
    // The tutorial comes before the check of the fee, so it goes on whatever the player owns. It
    // presents the fee of kStartWorld, whichever page was tapped.
    if (Tutorial::IsActive()) {
        StartRoutine(PresentFee(kStartWorld, button, &BootToTutorial));
        return;
    }
    if (!gamestate()->Match().CanAffordEntryFee(worldIndex))
        return OfferEntryFee(worldIndex);

    m_canAffordEvent->Play();
    // The header animation is for energy. Any other currency leads to the set-up at once.
    if (gamestate()->Match().GetEntryFeeCurrencyType() != "Energy")
        return ShowMatchSetUp(worldIndex);
    StartRoutine(PresentFee(worldIndex, button, {this, [this, worldIndex] { ShowMatchSetUp(worldIndex); }}));
}

Routine WorldSelectScreen::PresentFee(int worldIndex, Ref<Transform> button, Callback<> afterwards)
{
    m_inPresentation = true;
    // Clears the flag when the routine ends, even early. It is still set while afterwards runs, so
    // taps stay blocked until the next step has been opened.
    const Finally end([&] { m_inPresentation = false; });
    // Only displays the fee leaving the header. OnBackPressed can therefore undo it by resetting
    // the header.
    HeaderPanelWidget::PresentEnergyConsumption(gamestate()->Match().GetEntryFee(worldIndex), button);
    co_await Seconds{1};
    afterwards();
}

void WorldSelectScreen::OfferEntryFee(int worldIndex)
{
    m_canNotAffordEvent->Play();
    // Missing energy ends here with the refill popup, and the player has to tap play again. The
    // currency offer below carries a callback that goes on to the set-up.
    if (gamestate()->Energy().IsEnabled())
        return RefillEnergyPopup::Show();
    const CurrencyDict fee = CurrencyDict::Create("Regular", gamestate()->Match().GetEntryFee(worldIndex));
    CurrencyConversionDynamicOfferPopupScreen::Show(fee, {this, [this, worldIndex] { ShowMatchSetUp(worldIndex); }});
}

void WorldSelectScreen::ShowMatchSetUp(int worldIndex)
{
    // The mode is the one that CheckForOpEvents stored last: a bat tournament while one runs,
    // otherwise Invalid.
    MatchSetupScreen::Show(worldIndex, m_activeGameModeInWorldSelect, true);
}

Routine WorldSelectScreen::DoWinTrackCratePresentation()
{
    // Held to the end of the routine, so the player cannot turn the page while the track plays and
    // the overlay comes up.
    const TouchBlocker::LockReference lock = m_touchBlocker->Lock();
    // The page has to be turned before CurrentPage is asked, or the track of another world might
    // play.
    co_await ScrollToWorld(m_currentWorldIndex);
    co_await CurrentPage()->DoWinTrackRewardPresentation();

    CalloutScreen::Hide();
    m_winTrackCollectOverlay->SetActive(true);
    m_winTrackReward->SetData(gamestate(), gamestate()->Crates().GetNextWinTrackCrateKey(m_currentWorldIndex));
    Tweens::Scale(m_winTrackCollectOverlayAnimParent, 0, 0.5f).From().With(Ease::InOutExpo);
    // Starts from clear and darkens to half, in the same half second in which the content grows.
    m_winTrackCollectOverlayFadeImage->SetAlpha(0);
    Tweens::Fade(m_winTrackCollectOverlayFadeImage, 0.5f, 0.5f).With(Ease::InOutExpo);
    audioEvents()->openCrateScreen.packAppear.Play();
}

void WorldSelectScreen::OnCollectWinTrackRewardClicked()
{
    // Checked before the overlay is hidden, so a player without a connection keeps the crate in
    // view and can tap again.
    if (!NetworkConnectionManager::Instance()->IsOnline(true))
        return;
    m_winTrackCollectOverlay->SetActive(false);
    // When the tracks begin anew under it, the crate goes to the hub.
    if (!gamestate()->Crates().CanClaimWinTrackCrate(m_currentWorldIndex))
        return HubScreen::Show();
    gamestate()->ExecuteCommand(CommandApi::Crates::ClaimWinTrackCrate{.worldIndex = m_currentWorldIndex});
    // The reveal waits for the rewards that answer the command, so it is not opened here directly.
    RewardClaims::AwaitRewards("ClaimWinTrackCrate", &RevealWinTrackCrate);
}

void WorldSelectScreen::AutoClaimWorldRewards()
{
    // A player in world 5 has stadium 4. If the highest so far is 3, it is claimed and the popup
    // shows the rise from 3 to 4; if it is 4 already, nothing happens.
    const int stadium = gamestate()->Trophies().GetCurrentWorldIndex() - 1;
    if (gamestate()->Trophies().GetHighestStadiumUnlocked() >= stadium)
        return;
    gamestate()->ExecuteCommand(CommandApi::SetHighestUnlockedStadium{});
    // The stadium is recorded in either case, and only the popup depends on the tuning.
    if (gamestate()->Game().UseStadiumSalaryCap())
        ShowWorldRewardPopup(stadium);
}

void WorldSelectScreen::ShowWorldRewardPopup(int stadium)
{
    // The first stadium has none before it, and SalaryCapText then repeats its own cap.
    m_popupPreviousCost->SetText(WorldReward::SalaryCapText(stadium - 1));
    m_popupNewCost->SetText(WorldReward::SalaryCapText(stadium));
    m_worldRewardPopup->SetActive(true);
    Tweens::PunchScale(m_worldRewardPopup->GetTransform(), 0.25f, 0.25f);
}

void WorldSelectScreen::CloseStadiumRewardPopup()
{
    // The pages are refreshed after the claim, so that their rewards show as claimed once the
    // popup is gone.
    RefreshWorlds();
    m_worldRewardPopup->SetActive(false);
    // Callouts are held back while the popup is active, so they are checked again after it has
    // been hidden.
    CheckCallouts();
}
