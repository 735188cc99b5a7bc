#pragma once

#include "client/rules/core/CurrencyDict.h"
#include "client/rules/core/OpsTuningType.h"
#include "client/ui/framework/GameMenu.h"

class OpponentSearch;
class ScoutingReport;

namespace Prematch {
struct Terms;
}

// Shows a tip while an OpponentSearch runs, and hands over to the MatchLoadingScreen.
class MatchmakingScreen : public GameMenu<MatchmakingScreen> {
public:
    // Without a scene it is the world's field, and without a cost the world's fee. It charges nothing, and a player who
    // could not pay is only told so.
    static void Show(int worldIndex, GameServer::OpsTuningType matchType, bool isVersusMatch,
                     const std::string& levelScene = {}, const std::optional<GameServer::CurrencyDict>& matchCost = {},
                     const std::string& metagameId = {});

    // Cancels, until the opponent is announced.
    void OnBackPressed() override;

    Ref<RectTransform> tipContentParent;
    Ref<Text> statusText;
    // Empty unless a match service was named.
    Ref<Text> serviceText;
    Ref<Button> cancelButton;
    // The one gives way to the other when the opponent is announced.
    Ref<SceneObject> searchEmblem;
    Ref<ScoutingReport> scoutingReport;
    float textAnimationTime = 0.6f;
    float searchTimeMin = 1.5f;
    float searchTimeMax = 6;
    float setupTimeMax = 8;
    float vireoMatchmakeTimeIncr = 15;

private:
    void OnOpen() override;
    void OnRefresh() override;
    void OnClose() override;
    void OnDisable() override;
    void OnFocus(bool focused) override;

    void SetupScreen(const Prematch::Terms&);
    Routine LoadTipScreen();
    Routine PrepareMatch();
    Routine SearchForOpponent();
    Routine AnnounceOpponent();
    void UpdateDisplayText(int state, std::string_view dots = {});
    void UpdateServiceText();
    void CancelSearch();

    // From the set-up until the loading screen takes over.
    std::shared_ptr<OpponentSearch> m_search;
    bool m_canCancel = false;
    Ref<SceneObject> m_loadingScreenInstance;
    float m_focusStateChangeAtTime = 0;

    BOOST_DESCRIBE_CLASS(MatchmakingScreen, (GameMenu),
                         (tipContentParent, statusText, serviceText, cancelButton, searchEmblem, scoutingReport,
                          textAnimationTime, searchTimeMin, searchTimeMax, setupTimeMax, vireoMatchmakeTimeIncr),
                         (), ())
};
