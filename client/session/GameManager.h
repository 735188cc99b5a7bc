#pragma once

#include "client/Prelude.h"
#include "client/common/Singleton.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"

#include <array>

class PostMatchData;
class PreMatchData;

namespace engine {
class Camera;
}

// Carries a match from the menus to the field and back, and keeps the link to a remote opponent served.
class GameManager : public PersistentSingleton<GameManager> {
public:
    using CardIds = std::vector<std::string>;

    // The record of the match that is to come, is running, or was the last. Only after a boot.
    static PreMatchData& PreMatch() { return *Instance()->preMatchData; }
    // 0 until a boot has made the records.
    static int InningsPerMatch();

    // Side 0 is the player and side 1 the opponent. For another one these three raise a LookupError.
    // A loadout is as long as the side's deck, but holds the first of all cards.
    void LoadCardDeck(int playerIndex);
    CardIds GetPlayerCardDeck(int playerIndex) const;
    // In the same order.
    CardIds GetShuffledPlayerLoadout(int playerIndex) const { return GetPlayerCardDeck(playerIndex); }
    // Sets the deck that the rules know, not the loadout. Another side is ignored.
    void SetPlayerCardDeck(int playerIndex, const CardIds& deck);

    // For the results screen. It takes the place of the last one.
    void TakeScreenshot(Ref<Camera>);

    static char GetLogPrefix(LogType);

    std::string PrivacyURL;
    std::string TermsOfUseURL;
    Ref<Texture> screenshotRenderTexture;

    // Every boot makes both anew.
    std::shared_ptr<PreMatchData> preMatchData;
    std::shared_ptr<PostMatchData> postMatchData;

private:
    void OnAwake() override;
    void OnUpdate() override;
    void OnGameServerReady();

    std::array<CardIds, 2> m_playersLoadout;

    BOOST_DESCRIBE_CLASS(GameManager, (PersistentSingleton<GameManager>),
                         (PrivacyURL, TermsOfUseURL, screenshotRenderTexture), (), ())
};
