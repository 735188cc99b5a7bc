#pragma once

#include "client/rules/economy/GrantedRewards.h"
#include "client/ui/crates/reveal/RevealCallback.h"
#include "client/ui/framework/GameMenu.h"

class DynamicImageSlamPresentation;

// Offers one more crate for a video, and then goes on with the reward flow that opened it.
class AdBonusCrateScreen : public GameMenu<AdBonusCrateScreen>, public IOutlastAbsence {
public:
    using GameState = std::shared_ptr<GameServerManager::GameStateApi>;

    // The callback gets the result, with the bonus if there was one.
    static void Show(RevealCallback onScreenClosed, GameState gameState, GameServer::GrantedRewards result);

    void OnWatchAdButtonClicked();
    void OnCancelButtonClosed();
    void OnBackPressed() override {}

private:
    struct Flow {
        RevealCallback onScreenClosed;
        GameState gamestate;
        GameServer::GrantedRewards result;
    };

    void SetupScreen(Flow);
    static void OpenBonusCrate();
    static void Reveal(const Flow&, const GameServer::GrantedRewards& bonus);

    Ref<DynamicImageSlamPresentation> m_presentation;
    Flow m_flow;

    BOOST_DESCRIBE_CLASS(AdBonusCrateScreen, (GameMenu), (OnWatchAdButtonClicked, OnCancelButtonClosed), (),
                         (m_presentation))
};
