#include "client/match/presentation/hud/MatchHud.h"

#include "client/audio/GameplayAudioEvents.h"
#include "client/cheats/window/CheatUi.h"
#include "client/common/BuildConfig.h"
#include "client/common/Localization.h"
#include "client/match/engine/MatchEvents.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/camera/MatchCamera.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/hud/AbilityHud.h"
#include "client/match/presentation/hud/BoostHUD.h"
#include "client/match/presentation/hud/CardVersusHud.h"
#include "client/match/presentation/hud/EmotePanel.h"
#include "client/match/presentation/hud/EquipmentHudTab.h"
#include "client/match/presentation/hud/HudWidgets.h"
#include "client/match/presentation/hud/InGameInfo.h"
#include "client/match/presentation/hud/MatchDialog.h"
#include "client/match/presentation/hud/MatchOptionsMenu.h"
#include "client/match/presentation/hud/MatchPopups.h"
#include "client/match/presentation/hud/MatchScoreHud.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/match/presentation/tutorial/TutorialHUD.h"
#include "client/rules/competition/GameFunctions.h"
#include "client/rules/core/ServerTime.h"
#include "client/rules/core/commands/CalloutStateCommands.h"
#include "client/rules/economy/UserFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/PanelMotion.h"
#include "client/ui/framework/widgets/Toggles.h"
#include "client/ui/social/profile/PlayerNameWidget.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/assets/Theme.h"
#include "engine/base/Format.h"
#include "engine/core/RectTransform.h"
#include "engine/core/RegisterClass.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/text/Text.h"
#include "engine/tween/StoredTween.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/CanvasGroup.h"

REGISTER_CLASS(MatchHud);

namespace {

constexpr int kFewPitches = 3;
constexpr float kCardMoveSeconds = 0.2f;
constexpr float kCardChangeSeconds = 0.5f;
constexpr float kMessageSlideSeconds = 0.8f;
// A hero's own run counts at the end of his celebration, with which the pitch ends too.
constexpr float kLastScoreSeconds = 0.8f;
constexpr Color kClearWhite = Colors::kWhite.WithAlpha(0);

bool HasToggledCamera()
{
    const auto callouts = gamestate()->User().GetCalloutState();
    return callouts && callouts->ToggledCameraAngle;
}

// It is there for new players to find. The others have the same switch in the options.
bool OffersCameraToggle()
{
    if (!GameServerManager::IsReady())
        return false;
    const auto tuning = gamestate()->Game().FTUECameraToggle();
    const int matches = Tutorial::GetMatchCount();
    return tuning.ForceShowToggle || (matches > 0 && (matches <= tuning.NewPlayerGamesToShow || !HasToggledCamera()));
}

} // namespace

void MatchHud::MarkFields(Marks<MatchHud>& marks)
{
    marks[&MatchHud::m_boostAlreadyUsedPopup].EmptyByDefault();
}

void MatchHud::OnStart()
{
    if (!BuildConfig::IsDevBuild())
        debugScreenButton->SetActive(false);
    // Until a match names one by its runners.
    SetHomeRunText(Localization::Get("HOMERUN_LABEL"));
    SetUpCameraToggle();
}

void MatchHud::DEBUG_LoadDebugLoaduot()
{
    CheatUi::Toggle();
}

void MatchHud::SetUpCameraToggle()
{
    const bool isOffered = OffersCameraToggle();
    m_cameraToggle->Owner()->Parent()->SetActive(isOffered);
    if (!isOffered)
        return;

    m_cameraToggle->SetInitialState(Preferences::GetBool(MatchCamera::kAnchorPreference));
    // A switch also reports the state in which it starts.
    m_cameraToggle->onValueChange.Add(this, [this](bool isOn) {
        if (isOn != Preferences::GetBool(MatchCamera::kAnchorPreference))
            ChangeCameraAngle(isOn);
    });
    EventManager::AddListener(this, &MatchHud::OnCameraToggled);
}

void MatchHud::OnCameraToggled(const GameEvents::Match::CameraToggledEvent& event)
{
    m_cameraToggle->SetInitialState(event.IsOn);
    ChangeCameraAngle(event.IsOn);
}

void MatchHud::ChangeCameraAngle(bool isOn)
{
    if (!HasToggledCamera()) {
        ShowGenericMessage(Localization::Get("TUTORIAL_CAMERA_PROMPT"),
                           gamestate()->Game().FTUECameraToggle().CameraPromptShowDuration);
        gamestate()->ExecuteCommand(GameServer::CommandApi::CalloutState::ToggledCameraAngle{});
    }
    Preferences::SetBool(MatchCamera::kAnchorPreference, isOn);
    m_matchCamera->Reset();
}

void MatchHud::SetActive(bool active)
{
    m_content->SetActive(active);
}

void MatchHud::HideVersusPanels()
{
    for (const int side : {0, 1})
        GetPlayerCardTransform(side)->Owner()->Parent()->SetActive(false);
    topPannel->SetActive(false);
    bottomPannel->SetActive(false);
}

bool MatchHud::IsBehindDialog() const
{
    return options->IsOpen() || dialog->IsOpen() || (eventOffer && eventOffer->IsActiveInHierarchy());
}

void MatchHud::SetOnAimAssistToggleCallback(Callback<bool> callback)
{
    aimAssistToggle->onValueChange.Add(this, [callback](bool isOn) { callback(isOn); });
}

bool MatchHud::IsAimAssistEnabled() const
{
    return practiceHud->IsActiveInHierarchy() && aimAssistToggle->IsOn();
}

void MatchHud::LeavePractice()
{
    MatchUI::ReturnToMainMenu();
}

void MatchHud::HideEquipmentTabs()
{
    for (const Ref<EquipmentHudTab>& tab : {playerEquipmentTab, opponentEquipmentTab})
        tab->Owner()->Parent()->SetActive(false);
}

void MatchHud::SetupEquipmentTabs(MatchManager&)
{
    if (Tutorial::IsActive())
        return;
    for (const int side : {0, 1}) {
        const Ref<EquipmentHudTab> tab = side == 0 ? playerEquipmentTab : opponentEquipmentTab;
        tab->Owner()->Parent()->SetActive(true);
        tab->Setup(side);
    }
}

void MatchHud::SetupBoostHUD(const std::string& boostID, int currentInning)
{
    boostHUD->Setup(boostID, currentInning);
}

void MatchHud::ShowBoostAlreadyUsedPopup()
{
    if (m_boostAlreadyUsedPopup)
        m_boostAlreadyUsedPopup->ShowBanner("", "", 1);
}

void MatchHud::SetCloseUp(bool isCloseUp)
{
    m_controls->SetActive(!isCloseUp);
    tutorial->ShowGuides(!isCloseUp);
}

void MatchHud::LetSwingsThrough(bool isPitchComing)
{
    for (const Ref<CanvasGroup>& group : m_aroundThePlate)
        group->SetTakesTouches(!isPitchComing);
}

void MatchHud::EnableAbilityHuds(bool show)
{
    playerAbilityHud->SetActive(show);
    opponentAbilityHud->SetActive(show);
}

void MatchHud::UpdateName(int playerIndex, const std::string& name, bool hasSeasonPass)
{
    nameTexts.at(playerIndex)->SetName(name, hasSeasonPass);
}

void MatchHud::UpdateAvatarImage(int playerIndex, const std::shared_ptr<GameServerManager::GameStateApi>& gamestate)
{
    ShowAvatar(*playerAvatars.at(playerIndex), playerIndex, gamestate);
}

void MatchHud::UpdateTrophies(int playerIndex, int64_t trophies)
{
    trophiesTexts.at(playerIndex)->SetText(std::to_string(trophies));
}

Ref<RectTransform> MatchHud::GetPlayerCardTransform(int playerIndex) const
{
    return playerCards.at(playerIndex)->GetRectTransform();
}

void MatchHud::SetPlayerCardImage(int playerIndex, const std::string& cardId, const std::string& nextCardId,
                                  int cardLevel, int nextCardLevel, bool /*isBotTurn*/)
{
    const Ref<MatchCard> current = playerCards.at(playerIndex);
    const Ref<MatchCard> next = nextPlayerCards.at(playerIndex);
    const Ref<MatchCard> transition = transitionPlayerCards.at(playerIndex);
    const Ref<Transform> flying = transition->GetTransform();
    // A card that is still on its way arrives first.
    Tweens::CompleteAll(flying);

    next->Show(nextCardId, nextCardLevel, playerIndex);
    transition->Show(cardId, cardLevel, playerIndex);
    nextCardText.at(playerIndex)->SetActive(true);
    playerEquippedBat.at(playerIndex)->SetVisible(true);

    flying->SetLocalPosition(next->GetTransform()->LocalPosition());
    // It grows into the place that it takes.
    const float small = next->GetRectTransform()->Size().x / transition->GetRectTransform()->Size().x;
    flying->SetLocalScale({small, small, 1});
    Tweens::Scale(flying, 1, kCardChangeSeconds).With(Ease::OutBack);
    Tweens::MoveLocal(flying, 0, kCardChangeSeconds).With(Ease::Linear).OnComplete(this, [=] {
        current->Show(cardId, cardLevel, playerIndex);
        transition->Hide();
    });
}

void MatchHud::HidePlayerCard(int playerIndex)
{
    playerCards.at(playerIndex)->Hide();
}

void MatchHud::HidePlayerCard(int playerIndex, bool animate)
{
    Tweens::Move(GetPlayerCardTransform(playerIndex), Axes::Y(-400), animate ? 1 : 0).With(Ease::InBack);
}

void MatchHud::HideNextPlayerCard(int playerIndex)
{
    nextPlayerCards.at(playerIndex)->Hide();
    transitionPlayerCards.at(playerIndex)->Hide();
    nextCardText.at(playerIndex)->SetActive(false);
}

void MatchHud::ShowActiveBorder(int playerIndex)
{
    for (int side = 0; side < std::ssize(activePlayerBorder); ++side)
        activePlayerBorder[side]->SetActive(side == playerIndex);
}

void MatchHud::UpdateCardsActionText(int battingPlayerIndex)
{
    const int batting = battingPlayerIndex == 1 ? 1 : 0;
    actionText.at(batting)->SetText(Localization::Get("HUD_BATTING"));
    actionText.at(1 - batting)->SetText(Localization::Get("HUD_PITCHING"));
}

void MatchHud::ResetCardPosition(int cardIndex)
{
    const Ref<RectTransform> card = GetPlayerCardTransform(cardIndex);
    Tweens::MoveLocal(card, 0, kCardMoveSeconds);
    Tweens::Rotate(card, {}, kCardMoveSeconds);
}

void MatchHud::PunchScaleCard(int cardIndex, float holdTime)
{
    const Ref<RectTransform> card = GetPlayerCardTransform(cardIndex);
    Tweens::Scale(card, 1.3f, kCardMoveSeconds);
    Tweens::Scale(card, 1, kCardMoveSeconds).Delay(holdTime);
}

void MatchHud::MoveCardToAbiltySpin(int playerIndex)
{
    const Vector3 besideSpinner = GetAbilityHud(playerIndex)->GetCardSpinAbilityAnchor()->Position();
    Tweens::Move(GetPlayerCardTransform(playerIndex), besideSpinner, kCardMoveSeconds);
}

void MatchHud::ShowPlayerEquippedBat(int playerIndex)
{
    for (int side = 0; side < std::ssize(playerEquippedBat); ++side)
        playerEquippedBat[side]->SetVisible(side == playerIndex);
}

void MatchHud::SetEquippedPlayerBat(int index, const std::string& batId)
{
    playerEquippedBat.at(index)->Setup(batId, GameServer::ServerTime::UtcNow());
}

void MatchHud::UpdateScores(bool playSound, std::span<const int> scores)
{
    if (scores.size() != 2)
        return;
    for (const int side : {0, 1})
        scoreTexts.at(side)->SetText(std::to_string(scores[side]));
    totalScoreText->SetText(Format("{0}-{1}", scores[0], scores[1]));
    if (!playSound || !totalScoreText->Owner()->IsActiveSelf())
        return;

    totalScoreText->SetColor(Colors::kWhite);
    PanelMotion::Punch(totalScoreText->GetTransform(), 0.25f, 0.4f, 4);
    auto& tally = Tuning::gameplayAudioEvents()->scoreTally;
    tally[std::min(m_totalScoresUpdate++, tally.size() - 1)].Play();
    m_lastRunTime = Clock::GameTime();
    // A run that the pitch did not wait for.
    if (m_totalScoresLeave)
        ShowTotalScores(false);
}

// It comes up with the first run: until then it would set an old score beside a home run.
void MatchHud::ShowTotalScores(bool show)
{
    const Ref<SceneObject> label = totalScoreText->Owner();
    Tweens::KillAll(totalScoreText);
    m_totalScoresLeave = !show;
    if (show) {
        label->SetActive(true);
        totalScoreText->SetColor(kClearWhite);
        return;
    }
    m_totalScoresUpdate = 0;
    if (!label->IsActiveSelf())
        return;
    // The next doors rise behind it.
    const auto shownSeconds = static_cast<float>(Clock::GameTime() - m_lastRunTime);
    const float rest = std::max(0.0f, kLastScoreSeconds - shownSeconds);
    Tweens::Fade(totalScoreText, 0, 1).Delay(rest).OnComplete(this, [label] { label->SetActive(false); });
}

void MatchHud::FillBoxes(const std::vector<Ref<Graphic>>& boxes, int turns) const
{
    for (int i = 0; i < std::ssize(boxes); ++i)
        boxes[i]->SetColor(i < turns ? boxOnColor : boxOffColor);
}

void MatchHud::UpdateInningArrow(bool up)
{
    inningArrow->SetLocalScale({1, up ? 1.0f : -1.0f, 1});
}

void MatchHud::UpdateInningCountText(int count)
{
    inningText->SetText(LocalizationUtility::GetPositionText(count));
}

void MatchHud::UpdatePitchesRemaining(int pitchesLeft)
{
    m_pitchesLeftText->SetText(std::to_string(pitchesLeft));
    // The last of them end the half inning, whatever the outs.
    m_pitchesLeftText->SetColor(pitchesLeft <= kFewPitches ? Theme::ColorOf("@coral") : Colors::kWhite);
    m_pitchesLeftText->GetComponent<StoredTween>()->Restart();
}

void MatchHud::PopulatePitches(Ref<Pitcher> pitcher, Callback<> onButtonPressCallback)
{
    m_pitchTray->SetActive(true);
    const std::vector<Ref<PitchData>>& pitches = pitcher->GetPitches();
    for (size_t i = 0; i < pitchButtons.size(); ++i) {
        const Ref<PitchButton> button = pitchButtons[i];
        button->Owner()->SetActive(i < pitches.size());
        if (i >= pitches.size())
            continue;

        const Ref<PitchData> pitch = pitches[i];
        button->SetPitch(*pitch);
        button->SetSelected(pitch->pitchName() == pitcher->GetCurrentPitchData()->pitchName());
        button->onClickAction = {this, [=, this] {
                                     OnPitchButtonClicked(button);
                                     pitcher->SetActivePitch(pitch);
                                     onButtonPressCallback();
                                 }};
    }
}

void MatchHud::ClearPitches()
{
    m_pitchTray->SetActive(false);
    pitchTutorialText->SetActive(false);
}

void MatchHud::OnPitchButtonClicked(Ref<PitchButton> clicked)
{
    for (const Ref<PitchButton>& button : pitchButtons)
        button->SetSelected(button == clicked);
}

void MatchHud::ShowPitchSelectTimer(TimeSpan duration)
{
    pitchSelectTimer->Show(duration);
}

void MatchHud::HidePitchSelectTimer()
{
    pitchSelectTimer->Hide();
}

void MatchHud::ShowImportantMessage(const std::string& message, float delay)
{
    HideImportantMessage();
    importantText->SetText(message);
    const Ref<Transform> label = importantText->GetTransform();
    const Vector3 exit = label->LocalPosition();
    Tweens::MoveLocal(label, 0, kMessageSlideSeconds).With(Ease::OutBack, 1.17f);
    if (delay > 0)
        Tweens::MoveLocal(label, exit, kMessageSlideSeconds).Delay(delay);
}

void MatchHud::HideImportantMessage()
{
    Tweens::KillAllOnObject(importantText->Owner());
    importantText->GetTransform()->SetPosition(importantTextExitTransform->Position());
}

void MatchHud::ShowGenericMessage(const std::string& message, float delay)
{
    if (!IsActive())
        return;
    const Ref<Transform> ribbon = m_messageRibbon->GetTransform();
    Tweens::KillAllOnObject(ribbon->Owner());
    ribbon->Owner()->SetActive(!message.empty());
    ribbon->SetLocalPosition({});
    messageText->SetText(message);
    m_messageRibbon->SetAlpha(1);
    Tweens::MoveLocal(ribbon, Axes::Y(15), 2.5f);
    Tweens::Fade(m_messageRibbon, 0, 1.5f).Delay(delay);
}

void MatchHud::SetHomeRunSprite(const std::string& effectSprite)
{
    homeRunDefaultImage->SetActive(effectSprite.empty());
    homeRunImage->Owner()->SetActive(!effectSprite.empty());
    if (!effectSprite.empty())
        homeRunImage->SetSpriteName(effectSprite);
}

void MatchHud::SetHomeRunText(const std::string& hrText)
{
    homeRunText->SetText(hrText);
}

void MatchHud::SetHomeRunSide(int playerIndex)
{
    m_homeRunRibbon->SetColor(TeamColor(playerIndex));
}

Routine MatchHud::ShowHomeRunPresentation()
{
    constexpr float kSpeck = 0.01f;
    const auto timing = gamestate()->Game().HomeRuns();
    const Ref<Transform> banner = homerunPresentation->GetTransform();
    homerunPresentation->SetActive(true);
    banner->SetLocalScale({kSpeck, kSpeck, kSpeck});
    Tweens::Scale(banner, 1, timing.Popup);
    co_await Seconds{0.1f};
    co_await Seconds{timing.TimeShown};

    Tweens::Scale(banner, kSpeck, timing.Popout);
    co_await Seconds{timing.Popout};
    homerunPresentation->SetActive(false);
    co_await NextFrame{};
}

Routine MatchHud::ShowBonusPitchText()
{
    return ShowBonusPitch(m_bonusPitchAdded);
}

Routine MatchHud::ShowPitchingSpeed(int speed)
{
    const GameServer::GameFunctions game = gamestate()->Game();
    const float heat = InverseLerp(game.PitchSpeedRedHighlightLowerBound(), game.PitchSpeedRedHighlightUpperBound(),
                                   static_cast<float>(speed));
    pitchingSpeedText->SetText(Format(Localization::Get("BALL_SPEED_MPH"), speed));
    pitchingSpeedText->SetColor(Lerp(Colors::kWhite, Theme::ColorOf("@coral"), heat).WithAlpha(0));
    pitchingSpeedLabel->SetAlpha(0);
    pitchingSpeedLabel->Owner()->SetActive(true);
    Tweens::Fade(pitchingSpeedLabel, defaultPitchSpeedOpacity, 0.1f).With(Ease::InQuad);
    Tweens::Fade(pitchingSpeedText, defaultPitchSpeedTextOpacity, 0.1f).With(Ease::InQuad);
    co_await Seconds{game.TimeToShowPitchSpeedIndicator()};
    pitchingSpeedLabel->Owner()->SetActive(false);
}
