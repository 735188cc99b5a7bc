#include "client/pvp/matchmaking/MatchmakingScreen.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/common/events/AppEvents.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/MatchLoadingScreen.h"
#include "client/pvp/matchmaking/OpponentSearch.h"
#include "client/pvp/matchmaking/ScoutingReport.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/NetworkConnectionManager.h"
#include "client/session/Tuning.h"
#include "client/startup/LoadingScreenTuning.h"
#include "client/startup/LoadingTips.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "client/ui/hub/worlds/WorldTuning.h"
#include "engine/assets/Instantiate.h"
#include "engine/base/Format.h"
#include "engine/base/Rounding.h"
#include "engine/base/Strings.h"
#include "engine/core/Random.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

REGISTER_CLASS(MatchmakingScreen);

namespace {

constexpr const char* kStatusStrings[] = {"MATCHMAKING_WAITING", "MATCHMAKING_FINDING_OPPONENT",
                                          "MATCHMAKING_OPPONENT_FOUND", "MATCHMAKING_CONNECTING"};
constexpr int kOpponentFound = 2;
constexpr float kLongestAbsence = 30;
// Those to come have their place already, so that the line stands still.
constexpr const char* kDots[] = {"<color=#00000000>...</color>", ".<color=#00000000>..</color>",
                                 "..<color=#00000000>.</color>", "..."};

// A refresh behind the screens would make the record anew that the search fills, and cut its connection.
void SetBusy(bool isBusy)
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::PLAYING_MATCH, isBusy));
}

bool CanPay(int worldIndex, const std::optional<GameServer::CurrencyDict>& matchCost)
{
    const auto state = GameServerManager::GetGameStateApi();
    return Tutorial::AreFeesSkipped() ||
           (matchCost ? state->Currency().CanAfford(*matchCost) : state->Match().CanAffordEntryFee(worldIndex));
}

} // namespace

void MatchmakingScreen::Show(int worldIndex, GameServer::OpsTuningType matchType, bool isVersusMatch,
                             const std::string& levelScene, const std::optional<GameServer::CurrencyDict>& matchCost,
                             const std::string& /*metagameId*/)
{
    CalloutScreen::Hide();
    if (!CanPay(worldIndex, matchCost))
        return GenericPopupScreen::Show("MATCH_UNAFFORDABLE_TITLE", "MATCH_UNAFFORDABLE_MESSAGE", false, false);
    const std::string scene = levelScene.empty() ? Tuning::worlds()->GetFieldScenePath(worldIndex) : levelScene;
    if (const Ref<MatchmakingScreen> screen = Open())
        screen->SetupScreen({worldIndex, matchType, isVersusMatch, scene});
}

void MatchmakingScreen::OnOpen()
{
    GameMenu::OnOpen();
    audioEvents()->music.frontendMusic.Stop();
    audioEvents()->music.countdownLoop.Play();
}

void MatchmakingScreen::SetupScreen(const Prematch::Terms& terms)
{
    // A second tap on the button that leads here.
    if (m_search)
        return;
    SetBusy(true);
    TakeSecondsSince(m_focusStateChangeAtTime);
    m_canCancel = !Tutorial::HasTutorialMatchLeft() && !Tutorial::IsInOtisMatch();
    cancelButton->Owner()->SetActive(m_canCancel);
    searchEmblem->SetActive(true);
    serviceText->SetText("");
    scoutingReport->Owner()->SetActive(false);
    m_search = std::make_shared<OpponentSearch>(
        terms, OpponentSearch::Budgets{.setupTime = setupTimeMax,
                                       .timeToBotFallback = Random().Between(searchTimeMin, searchTimeMax),
                                       .vireoMatchmakeTimeIncr = vireoMatchmakeTimeIncr});
    StartRoutine(LoadTipScreen());
    StartRoutine(PrepareMatch());
}

Routine MatchmakingScreen::LoadTipScreen()
{
    const Ref<LoadingScreenTuning> tips = Tuning::loadingScreens();
    const int tipIndex = tips->GetLoadingScreenForMatchIndex(Tutorial::GetMatchCount());
    // The card comes with its picture, not a frame ahead of it.
    const Ref<SceneObject> card = tipContentParent->Owner()->Parent();
    card->SetActive(false);
    const AssetRequest request = tips->Load(tipIndex);
    co_await request;
    card->SetActive(true);
    m_loadingScreenInstance = Instantiate(request.Result<SceneObject>(), tipContentParent->Owner());
    m_loadingScreenInstance->GetComponent<LoadingTipContent>()->SetContent(tips->GetTipDescriptionText(tipIndex));
}

Routine MatchmakingScreen::PrepareMatch()
{
    co_await SearchForOpponent();
    if (m_search->CurrentStep() == OpponentSearch::Step::Offline) {
        HubScreen::Show();
        NetworkConnectionManager::ShowNetworkErrorDialog();
        co_return;
    }

    m_canCancel = false;
    m_search->FillPreMatchData();
    if (!Tutorial::IsInOtisMatch())
        co_await AnnounceOpponent();
    GameManager::PreMatch().matchMakingEndTime = static_cast<float>(Clock::RealTime());
    m_search.reset();
    MatchLoadingScreen::Show();
}

Routine MatchmakingScreen::SearchForOpponent()
{
    // Or the search would flash up for one frame between the practice and the first match.
    if (Tutorial::IsInOtisMatch() && m_search->IsOver())
        co_return;
    for (float seconds = 0;; seconds += Clock::FrameTime()) {
        UpdateDisplayText(m_search->HasAskedBackend(), kDots[RoundDown(seconds / textAnimationTime) % 4]);
        cancelButton->SetInteractable(!m_search->HasOpponent() ||
                                      m_search->CurrentStep() == OpponentSearch::Step::FallbackToBot);
        // Even a search that is over at once takes a frame, so that the screen which opened this one can finish.
        co_await NextFrame{};
        m_search->Update();
        UpdateServiceText();
        if (m_search->IsOver())
            co_return;
    }
}

Routine MatchmakingScreen::AnnounceOpponent()
{
    const auto tell = [this](int state) {
        UpdateDisplayText(state);
        if (state != kOpponentFound)
            return;
        searchEmblem->SetActive(false);
        scoutingReport->Show(GameManager::PreMatch().players[1]);
    };
    const int state = m_search->HasAskedBackend();
    audioEvents()->matchmakeScreen.opponentFound.Play();
    cancelButton->SetInteractable(false);
    tell(state + 1);
    co_await Seconds{1};
    tell(state + 2);
    co_await Seconds{Random().Between(1, 2) + Random().Between(4, 5)};
}

void MatchmakingScreen::UpdateDisplayText(int state, std::string_view dots)
{
    statusText->SetText(ToUpper(Localization::Get(kStatusStrings[state])) + std::string(dots));
}

void MatchmakingScreen::UpdateServiceText()
{
    const std::string& term = m_search->NewsOfFriend();
    const VireoManager::VireoHostData& host = VireoManager::Instance()->VireoHost();
    serviceText->SetText(
        term.empty() ? "" : Format(Localization::Get(term), Format("{0}:{1}", host.VireoHost, host.VireoPort)));
}

void MatchmakingScreen::OnBackPressed()
{
    if (m_canCancel)
        Close();
}

void MatchmakingScreen::OnFocus(bool focused)
{
    if (TakeSecondsSince(m_focusStateChangeAtTime) > kLongestAbsence && focused)
        HubScreen::Show();
}

// A screen that covered this one has ended the search, and there is nothing to come back to.
void MatchmakingScreen::OnRefresh()
{
    GameMenu::OnRefresh();
    if (!m_search)
        Close();
}

void MatchmakingScreen::OnClose()
{
    GameMenu::OnClose();
    if (m_loadingScreenInstance)
        m_loadingScreenInstance->Destroy();
    if (!m_search)
        return;
    CancelSearch();
    audioEvents()->music.countdownLoop.Stop();
    audioEvents()->CheckAndStartMenuMusic();
}

// A reboot takes the scene away without closing its screens.
void MatchmakingScreen::OnDisable()
{
    CancelSearch();
}

void MatchmakingScreen::CancelSearch()
{
    StopAllRoutines();
    const std::shared_ptr<OpponentSearch> search = std::exchange(m_search, {});
    if (!search)
        return;
    search->Cancel();
    SetBusy(false);
}
