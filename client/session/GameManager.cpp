/*
 * Prepares the match data whenever the game server becomes ready: new records, then a loadout for
 * each side, then the match that UnsavedMatch has kept. Between boots it serves the PvP client on
 * every update and passes deck changes on to the rules.
 */
#include "client/session/GameManager.h"

#include "client/common/events/BootEvents.h"
#include "client/match/engine/PostMatchData.h"
#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/core/commands/CollectionCommands.h"
#include "client/rules/core/tuning/CardsTuningData.h"
#include "client/session/GameStateApi.h"
#include "client/session/OpponentStateApi.h"
#include "client/session/Tuning.h"
#include "client/session/UnsavedMatch.h"
#include "client/session/scene/ScreenshotUtil.h"
#include "engine/base/Lists.h"
#include "engine/core/RegisterClass.h"

using namespace GameServer;

REGISTER_CLASS(GameManager);

namespace {

constexpr int kPlayer = 0;
constexpr int kOpponent = 1;

} // namespace

void GameManager::OnAwake()
{
    EventManager::AddListener<GameEvents::GameServerReadyEvent>(this, &GameManager::OnGameServerReady);
}

void GameManager::OnGameServerReady()
{
    preMatchData = std::make_shared<PreMatchData>();
    postMatchData = std::make_shared<PostMatchData>();
    LoadCardDeck(kPlayer);
    LoadCardDeck(kOpponent);
    UnsavedMatch::SaveKept();
}

void GameManager::OnUpdate()
{
    if (const Ref<PvpClient> client = PvpClient::Instance())
        client->ServiceClient();
}

int GameManager::InningsPerMatch()
{
    const Ref<GameManager> self = Instance();
    // Both can be missing before the first boot: the manager itself and its record.
    return self && self->preMatchData ? self->preMatchData->inningsPerMatch : 0;
}

void GameManager::LoadCardDeck(int playerIndex)
{
    CardIds& loadout = At(m_playersLoadout, playerIndex);
    const size_t deckSize = StateOfSide(playerIndex)->I_Cards()->ActiveDeckCards().size();
    // Only the size comes from the side's deck. With 8 cards in it, the first 8 of all cards stay;
    // an empty deck takes the tuned size instead. Were there fewer cards than that, resize would
    // fill up with empty ids.
    loadout = Tuning::cards()->GetAllCards();
    loadout.resize(deckSize > 0 ? deckSize : GameServerManager::Tuning()->cards->Deck->Size);
}

GameManager::CardIds GameManager::GetPlayerCardDeck(int playerIndex) const
{
    return At(m_playersLoadout, playerIndex);
}

void GameManager::SetPlayerCardDeck(int playerIndex, const CardIds& deck)
{
    // The player's deck changes by a command, the opponent's directly through its own functions.
    if (playerIndex == kPlayer)
        GameServerManager::GetGameStateApi()->ExecuteCommand(CommandApi::SetDeckContents{.cardIds = deck});
    else if (playerIndex == kOpponent)
        GameServerManager::GetOpponentStateApi()->opponentFunctions().SetDeckContents(deck);
}

void GameManager::TakeScreenshot(Ref<Camera> camera)
{
    Ref<Texture>& kept = Section<PostMatchData>(postMatchData)->screenshot;
    // The new picture is stored before the last one is destroyed, so the record does not keep a
    // destroyed texture.
    if (const Ref<Texture> last = std::exchange(kept, ScreenshotUtil::TakeScreenshot(camera, screenshotRenderTexture)))
        last->Destroy();
}

char GameManager::GetLogPrefix(LogType type)
{
    switch (type) {
    case LogType::Error:
        return 'E';
    case LogType::Assert:
        return 'A';
    case LogType::Warning:
        return 'W';
    case LogType::Log:
        return 'L';
    case LogType::Exception:
        return '!';
    }
    // Reached only by a value outside the cases above.
    return '?';
}
