/*
 * Lists the medals that each member has added and lets them fly into the club's row of a
 * leaderboard. AttemptShow decides whether there is something to show, and Setup fills the list
 * and starts DoPresentation. That routine waits for the standings, takes the listed medals off the
 * club's row and has FlyMedals bring them back icon by icon. Closing stops all of this before it
 * calls the close callback.
 */
#include "client/ui/social/clubs/ClubContributionUpdatePopupScreen.h"

#include "client/backend_kit/Plugin.h"
#include "client/rules/core/commands/ClubCommands.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/ui/framework/layout/RectTransformExtension.h"
#include "client/ui/framework/lists/ItemPanel.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "client/ui/social/clubs/ClubEntries.h"
#include "client/ui/social/clubs/ClubLeaderboardWidgets.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(ClubMemberContributionEntry);
REGISTER_CLASS(ClubContributionUpdatePopupScreen);

namespace {

// Limits the icons, not the medals: above this, an icon stands for more than one medal on average.
constexpr int64_t kMostIconsOfAMember = 100;

} // namespace

void ClubMemberContributionEntry::SetData(const ClubMemberData& member, int64_t medals, bool isUser)
{
    m_medalCount = medals;
    m_medalText->SetText(ToText(medals));
    ClubDisplay::ShowPicture(*m_playerAvatar, member, isUser);
}

bool ClubContributionUpdatePopupScreen::AttemptShow(const Contributions& contributions, int64_t totalNewContributions,
                                                    const Callback<>& onCloseCallback)
{
    // The club's instance is tested here because Setup dereferences it.
    const bool isDue =
        totalNewContributions > 0 && ClubStateData::Instance && gamestate()->Clubs().CanViewContributions();
    const Ref<ClubContributionUpdatePopupScreen> screen = isDue ? Open() : nullptr;
    if (!screen) {
        onCloseCallback();
        return false;
    }
    screen->m_onCloseCallback = onCloseCallback;
    screen->Setup(contributions);
    return true;
}

void ClubContributionUpdatePopupScreen::Setup(const Contributions& contributions)
{
    const auto& members = ClubStateData::Instance->Members;
    std::vector<std::string> ids = contributions.Keys();
    // What remains has an entry for members.At below and at least one medal, hence at least one
    // icon in FlyMedals.
    std::erase_if(ids, [&](const std::string& id) { return contributions.At(id) <= 0 || !members.Contains(id); });
    // Entries of an earlier filling would have their medals subtracted and flown again.
    m_memberContributionItems.clear();
    m_contributors->Populate(ids, [&](const std::string& id, Ref<SceneObject> row) {
        m_memberContributionItems.push_back(row->GetComponent<ClubMemberContributionEntry>());
        m_memberContributionItems.back()->SetData(members.At(id), contributions.At(id), id == Plugin::GetTeamId());
    });

    // A presentation that still runs would subtract from the same row a second time.
    StopAllRoutines();
    StartRoutine(DoPresentation());
    // Sent when the presentation starts, not when it ends, so closing the screen early doesn't
    // skip it.
    gamestate()->ExecuteCommand(
        CommandApi::Club::UpdateClubContributionLastViewed{.current_league = ClubStateData::GetCurrentDivision()});
}

Routine ClubContributionUpdatePopupScreen::DoPresentation()
{
    co_await NextFrame{};
    m_clubLeaderboardResults->Populate();
    // The wait ends with the loading or, if the screen closes first, with StopAllRoutines.
    while (!m_clubLeaderboardResults->IsLoaded())
        co_await NextFrame{};
    m_clubLeaderboardResults->SnapToUser();
    co_await NextFrame{};

    const Ref<ClubLeaderboardEntry> row = m_clubLeaderboardResults->GetUserClubEntry();
    if (!row)
        co_return;
    // Takes the row back to its count before these medals. With 1000 shown and members at 30 and
    // 20 it drops to 950, and the flights raise it to 1000 again.
    for (const Ref<ClubMemberContributionEntry>& member : m_memberContributionItems)
        row->UpdateMedalCount(row->GetMedalCount() - member->GetContribution());
    co_await Seconds{0.5f};
    // Newer standings replace the row by one with its full count.
    if (row != m_clubLeaderboardResults->GetUserClubEntry() || !row)
        co_return;
    for (const Ref<ClubMemberContributionEntry>& member : m_memberContributionItems)
        FlyMedals(*member, row);
}

void ClubContributionUpdatePopupScreen::FlyMedals(const ClubMemberContributionEntry& from, Ref<ClubLeaderboardEntry> to)
{
    struct InFlight {
        int64_t medals;
        int64_t icons;
    };
    const int64_t icons = std::min(kMostIconsOfAMember, from.GetContribution());
    // Shared, so that all arrivals of this member count down the same remainder.
    const auto left = std::make_shared<InFlight>(InFlight{from.GetContribution(), icons});
    // Each takes its share of what is left, so nothing is lost to rounding.
    const auto arrive = [this, left, to] {
        // The divisor is the count before this icon is taken off, so the last icon divides by 1
        // and takes the rest. With 250 medals on 100 icons, the first fifty bring 2 each and the
        // other fifty 3 each.
        const int64_t share = left->medals / left->icons--;
        left->medals -= share;
        // A row that has been replaced meanwhile already holds the full count, so the share must
        // not be added to it.
        if (to && to == m_clubLeaderboardResults->GetUserClubEntry())
            to->UpdateMedalCount(to->GetMedalCount() + share);
    };
    const RectTransformExtension::Burst burst{.startPosition = from.GetTransform()->Position(),
                                              .count = icons,
                                              .onItemReachedTarget = {this, arrive},
                                              .parent = m_presentationOverlay};
    m_flights.push_back(RectTransformExtension::TweenExplodeAndSeek(to->GetMedalElementTransform(), burst));
}

void ClubContributionUpdatePopupScreen::OnClose()
{
    GamePopup::OnClose();
    for (Tween& flight : std::exchange(m_flights, {}))
        flight.Kill();
    StopAllRoutines();
    // The member is emptied before the call, so the callback runs once for a showing and may
    // itself set up a new one.
    std::exchange(m_onCloseCallback, {})();
}
