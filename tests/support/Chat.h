#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/session/QSDKManager.h"
#include "engine/core/Clock.h"
#include "platform/messaging/Messaging.h"
#include "tests/support/GameStage.h"

// Somebody else in a club's channel, with a client of their own. Player::Rich is in "club_willow".
class ChatMate {
public:
    // The nth of the made-up members of the player's club.
    static std::string IdOfMember(int nth)
    {
        std::vector<std::string> ids = GameServer::ClubStateData::Instance->Members.Keys();
        std::erase(ids, QSDKManager::GetTeamId());
        return ids.at(nth);
    }

    explicit ChatMate(std::string id, const std::string& channel = "clan:club_willow")
        : teamId(std::move(id))
        , client(platform::Messaging::Current().CreateClient(
              {[] { return platform::RealtimeClient::Token{"mate", DateTime::Max()}; }, [](auto, auto&) {}, [](auto) {},
               [](auto&) {}}))
    {
        client->Connect();
        client->Attach(channel);
    }

    // The members of `more` amend the message's data.
    void Send(const std::string& name, const std::string& text, const Json::Object& more = {}, TimeSpan age = {})
    {
        Json data = Json::Object{{"playerId", teamId}, {"senderName", "Mate"}, {"messageContent", text}};
        data.Merge(more);
        client->Publish({.name = name, .data = data.ToText(), .timestamp = Clock::UtcNow() - age});
    }

    void Say(const std::string& text, TimeSpan age = {}) { Send("_CLAN_NORMAL_", text, {}, age); }

    const std::string teamId;
    const std::unique_ptr<platform::RealtimeClient> client;
};

// Of a player who is in a club, from the start menu.
inline void OpenMessageBoard(GameStage& game)
{
    game.Tap("Clubs");
    game.Tap("#messagesTab");
    game.Run(1);
}
