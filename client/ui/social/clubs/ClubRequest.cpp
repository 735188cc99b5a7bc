/*
 * Carries a club request from the loading screen to its outcome. AwaitAnswer packs a copy of the
 * request into the callback that the backend's answer will run. That callback hides the loading
 * screen, shows one message for success, for disabled clubs or for an error, and then has the
 * caches fetched anew unless the request opted out after an error.
 */
#include "client/ui/social/clubs/ClubRequest.h"

#include "client/common/Localization.h"
#include "client/rules/core/commands/DailyQuestsCommands.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/core/state/SearchClanStateData.h"
#include "client/rules/economy/DailyQuestsFunctions.h"
#include "client/services/Analytics.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKLocalCache.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/LoadingScreen.h"
#include "engine/base/Strings.h"

using namespace GameServer;

namespace {

// An error "Full" looks for the term CLUB_NIMBUS_ERROR_FULL and falls back to the one ending in 0.
// Analytics gets the error as it came.
void TellOfError(const ClubRequest& request, const std::string& error)
{
    // The backend has more reasons than the game has texts for.
    const std::string term = "CLUB_NIMBUS_ERROR_" + ToUpper(error);
    GenericPopupScreen::Show("ERROR_TITLE_GENERIC", Translations::Find(term) ? term : "CLUB_NIMBUS_ERROR_0", false,
                             false);
    Analytics::ClanErrorOccured(error, request.clubId, request.playerId);
}

void RefreshCaches(const ClubRequest& request)
{
    QSDKLocalCache::ForceUpdate<ClubStateData>(false);
    QSDKLocalCache::ForceUpdate<InboxStateData>(false);
    if (request.refreshesSearch)
        QSDKLocalCache::ForceUpdate<SearchClanStateData>(false);
    request.onRefreshed();
}

// Success needs both the flag and kNoError; a set flag with another error still ends in one of the
// other branches.
void HandleAnswer(const ClubRequest& request, bool success, const std::string& error)
{
    LoadingScreen::Hide();
    request.onAnswer();
    if (success && error == QSDKNimbusRequest::kNoError) {
        ClubStateData::Enabled = true;
        GenericPopupScreen::Show(request.title, request.message, false, false);
        request.onSuccess();
    } else if (error == "Disabled") {
        ClubStateData::Enabled = false;
        GenericPopupScreen::Show(request.disabledTitle, "CLUB_FEATURE_DISABLED", false, false);
        request.onDisabled();
    } else {
        TellOfError(request, error);
        // Leaving here also skips onRefreshed, not just the cache updates.
        if (!request.refreshesAfterError)
            return;
    }
    RefreshCaches(request);
}

} // namespace

void ClubRequest::CountJoinForQuests()
{
    const auto state = gamestate();
    if (state->DailyQuests().IsTrackingStat("ClubJoin"))
        state->ExecuteCommand(CommandApi::DailyQuestsCommands::IncrementQuestProgress{.key = "ClubJoin", .count = 1});
}

GameNimbusRequests::AnswerCallback ClubRequest::AwaitAnswer() const
{
    LoadingScreen::Show(Localization::Get("NIMBUS_WAITING_MESSAGE"), false);
    // Copies the request, since the caller's is often a temporary that is gone before the answer
    // comes.
    return [request = *this](bool success, const JSONNode&, const std::string& error) {
        HandleAnswer(request, success, error);
    };
}
