#pragma once

#include "client/Prelude.h"
#include "client/match/engine/MatchPhases.h"
#include "client/session/GameServerManager.h"
#include "engine/core/Component.h"

class AbilityHud;
class BoostHUD;
class CardVersusHud;
class EmotePanel;
class MatchDialog;
class MatchManager;
class MatchOptionsMenu;
class MatchScoreHud;
class MatchSwapSidesBannerPopup;
class OpponentAtBatPopup;
class Pitcher;
class TutorialHUD;

// What lies over the field. It holds no rules: it shows what the match tells it. So far only what the match calls.
class MatchHud : public Component {
public:
    void SetActive(bool);
    void OnPhaseEnded(MatchManager&, MatchPhases previous, MatchPhases next);
    void ShowPracticeHud(bool show);
    void SetOnAimAssistToggleCallback(Callback<bool>);
    bool IsAimAssistEnabled() const { return false; }
    void HideEquipmentTabs();
    void SetupEquipmentTabs(MatchManager&);
    void SetupBoostHUD(const std::string& boostID, int currentInning);
    void ShowBoostAlreadyUsedPopup();
    Ref<AbilityHud> GetAbilityHud(int playerIndex) const
    {
        return playerIndex == 0 ? playerAbilityHud : opponentAbilityHud;
    }

    void UpdateName(int playerIndex, const std::string& name, bool hasSeasonPass);
    void UpdateAvatarImage(int playerIndex, const std::shared_ptr<GameServerManager::GameStateApi>&);
    void UpdateTrophies(int playerIndex, int64_t trophies);
    // Its parent holds all of that side's cards.
    Ref<RectTransform> GetPlayerCardTransform(int playerIndex) const { return playerCards.at(playerIndex); }
    void SetPlayerCardImage(int playerIndex, const std::string& cardId, const std::string& nextCardId, int cardLevel,
                            int nextCardLevel, bool isBotTurn);
    void HidePlayerCard(int playerIndex);
    void HideNextPlayerCard(int playerIndex);
    void ShowActiveBorder(int playerIndex);
    void UpdateCardsActionText(int battingPlayerIndex);
    void ResetCardPosition(int cardIndex);
    void PunchScaleCard(int cardIndex, float holdTime);
    void MoveCardToAbiltySpin(int playerIndex);
    // -1 shows neither.
    void ShowPlayerEquippedBat(int playerIndex);
    void SetEquippedPlayerBat(int index, const std::string& batId);

    void UpdateScores(bool playSound, std::span<const int> scores);
    void ShowTotalScores(bool show);
    void UpdateOutText(int outs);
    void UpdateStrikesText(int strikes);
    void UpdateInningArrow(bool up);
    void UpdateInningCountText(int count);
    void ShowPitchCount(bool show);
    void UpdatePitchesRemaining(int pitchesLeft);

    void PopulatePitches(Ref<Pitcher>, Callback<> onButtonPressCallback);
    void ClearPitches();
    void ShowPitchTutorialText();
    void ShowPitchSelectTimer(TimeSpan duration);
    void HidePitchSelectTimer();

    void ShowImportantMessage(const std::string& message, float delay);
    void SetHomeRunText(const std::string& hrText);
    Routine ShowHomeRunPresentation();
    Routine ShowBonusPitchText();
    Routine ShowPitchingSpeed(int speed);

    std::vector<Ref<RectTransform>> playerCards;
    Ref<SceneObject> topPannel;
    Ref<SceneObject> bottomPannel;
    Ref<SceneObject> menuButton;
    Ref<MatchDialog> dialog;
    Ref<MatchOptionsMenu> options;
    Ref<BoostHUD> boostHUD;
    Ref<AbilityHud> playerAbilityHud;
    Ref<AbilityHud> opponentAbilityHud;
    Ref<EmotePanel> emotePanel;
    Ref<MatchScoreHud> scoreHud;
    Ref<CardVersusHud> versusHud;
    Ref<MatchSwapSidesBannerPopup> matchSwapPopup;
    Ref<OpponentAtBatPopup> opponentAtBatPopup;
    Ref<TutorialHUD> tutorial;

    BOOST_DESCRIBE_CLASS(MatchHud, (Component),
                         (playerCards, topPannel, bottomPannel, menuButton, dialog, options, boostHUD, playerAbilityHud,
                          opponentAbilityHud, emotePanel, scoreHud, versusHud, matchSwapPopup, opponentAtBatPopup,
                          tutorial),
                         (), ())
};
