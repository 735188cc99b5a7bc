// Where the button of an unfinished quest leads.

#include "client/rules/economy/ClubFunctions.h"
#include "client/services/ads/TapJoyManager.h"
#include "client/session/GameStateApi.h"
#include "client/ui/collection/RosterScreen.h"
#include "client/ui/collection/TeamLevelScreen.h"
#include "client/ui/framework/GenericPopupScreen.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/hub/ActiveEvent.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/worlds/ModeSelectScreen.h"
#include "client/ui/modes/EventEntry.h"
#include "client/ui/progression/logins/DailyLoginRewardsScreen.h"
#include "client/ui/progression/pass/SeasonPassScreen.h"
#include "client/ui/progression/quests/QuestGoal.h"
#include "client/ui/social/clubs/ClubsScreen.h"
#include "client/ui/store/StoreScreen.h"

using namespace GameServer;

namespace {

using Section = StoreScreen::StoreSection;
using LoginTab = DailyLoginRewardsScreen::TabScreen;

template<Section section>
void ShowStore()
{
    StoreScreen::Show(false, section, false);
}

void ShowOfferwall()
{
    TapJoyManager::Instance()->ShowOfferwall([](bool success) {
        if (!success)
            GenericPopupScreen::Show("TAPJOY_ERROR_TITLE", "TAPJOY_ERROR_BODY", false, false);
    });
}

void ShowClubs()
{
    if (gamestate()->Clubs().IsUnlocked())
        ClubsScreen::Show();
    else
        MainPanel::ExplainClosedClubs();
}

// Or the choice of games while another event runs, or none, or one that the player may not enter any more.
template<OpsTuningType type>
void ShowEvent()
{
    const OpEventInfo event = ActiveEvent::Any();
    event.modeType == type && !EventEntry::LockOf(event).isLocked ? EventEntry::Open(event) : ModeSelectScreen::Show();
}

constexpr std::pair<std::string_view, void (*)()> kDestinations[] = {
    {"Store", ShowStore<Section::None>},
    {"Store_DailyOffers", ShowStore<Section::CardOffers>},
    {"Store_Packs", ShowStore<Section::CardPackOffers>},
    {"Store_Bats", ShowStore<Section::BatOffers>},
    {"Store_DailyGems", ShowStore<Section::DailyRewardOffers>},
    {"Store_Premium", ShowStore<Section::PremiumOffers>},
    {"Store_Regular", ShowStore<Section::RegularOffers>},
    {"Store_FreeRewards", ShowOfferwall},
    {"TeamLevel", [] { TeamLevelScreen::Show(); }},
    {"Roster", [] { RosterScreen::Show(); }},
    {"Gear", [] { RosterScreen::Show(); }},
    {"VideoRewards", [] { DailyLoginRewardsScreen::Show(LoginTab::VideoRewards); }},
    {"DailyLogin", [] { DailyLoginRewardsScreen::Show(LoginTab::DailyLogin); }},
    {"SeasonPass", [] { SeasonPassScreen::Show(); }},
    {"OneVOne", [] { ModeSelectScreen::Show(true); }},
    {"Event", [] { ModeSelectScreen::Show(); }},
    {"HubScreen", [] { HubScreen::Show(); }},
    {"ClubScreen", ShowClubs},
    {"SeriesEvent", ShowEvent<OpsTuningType::SeasonTournament>},
    {"BossHunt", ShowEvent<OpsTuningType::BossHunt>},
};

} // namespace

bool QuestGoal::GoTo(std::string_view screenEvent)
{
    for (const auto& [key, show] : kDestinations)
        if (key == screenEvent) {
            show();
            return true;
        }
    return false;
}
