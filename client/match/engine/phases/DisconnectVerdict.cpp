#include "client/match/engine/phases/DisconnectVerdict.h"

DisconnectVerdict DisconnectVerdict::On(const DisconnectFacts& facts)
{
    if (facts.playerLeftTheApp)
        return {0, "close_game", "User backgrounded the game"};
    if (facts.announcedWinner == "draw")
        return {std::nullopt, "network_disconnect", "Server called a draw"};
    if (facts.announcedWinner == facts.ownTeamId)
        return {1, "opponent_disconnect", "Server says opponent disconnected"};
    if (facts.announcedWinner)
        return {0, "network_disconnect", "Server says we disconnected"};
    if (!facts.isSignedIn)
        return {0, "vireow_disconnected", "Our Vireo disconnected"};
    if (!facts.isConnected)
        return {0, "not_connected", "Our PvP not connected"};
    return {1, "unknown", "Other players fault"};
}
