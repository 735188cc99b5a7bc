/*
 * Turns the raw data of clubs and their members into what the screens show: shortened texts,
 * league visuals, flags, pictures and row colours. The functions keep no state of their own and
 * read the tuning, the translations and the game state anew when called. Several replace a value
 * that is unknown or out of range with a fallback, so callers can pass numbers and keys from a
 * record unchecked. OfferLeagues takes its labels from League, and ShowFlag passes its key through
 * Country.
 */
#include "client/ui/social/clubs/ClubDisplay.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/Localization.h"
#include "client/rules/core/state/InboxStateData.h"
#include "client/rules/economy/ClubFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/framework/widgets/PipWidget.h"
#include "client/ui/framework/widgets/TabSystem.h"
#include "client/ui/social/profile/ProfilePicture.h"
#include "engine/base/Strings.h"
#include "engine/core/SceneObject.h"
#include "engine/device/Preferences.h"
#include "engine/text/PlainText.h"
#include "engine/text/Text.h"

using namespace GameServer;

namespace ClubDisplay {
std::string Name(std::string_view text)
{
    return PlainText(text, ClubFunctions::MaxNameCharacterLimit);
}

std::string Description(std::string_view text)
{
    return PlainText(text, ClubFunctions::MaxDescriptionCharacterLimit);
}

std::string MemberCount(const ClubAttribute& club)
{
    return Format("{0}/{1}", club.MemberCount, ClubAttribute::MaxMemberAllowed);
}

std::string MembersText(const ClubAttribute& club)
{
    // The translated sentence decides where the two numbers stand, so each is put in by its
    // placeholder and not by order.
    const std::string text = Replace(Localization::Get("CLUB_MEMBERS_TEXT"), "[current]", ToText(club.MemberCount));
    return Replace(text, "[max]", ToText(ClubAttribute::MaxMemberAllowed));
}

std::string PrivacyText(ClubPrivacyLevel privacy)
{
    if (privacy == ClubPrivacyLevel::Public)
        return Localization::Get("CLUB_OPEN_TEXT");
    // Any value other than Public and Private reads as invite-only.
    return Localization::Get(privacy == ClubPrivacyLevel::Private ? "CLUB_PRIVATE_TEXT" : "CLUB_INVITE_ONLY_TEXT");
}

std::string RankText(int64_t rank)
{
    // A rank of 99 without a term of its own looks for "$CLAN_RANK_99", finds nothing and shows
    // the text of "$CLAN_RANK_0".
    return Translations::Find(Format("$CLAN_RANK_{0}", rank)).value_or(Localization::Get("$CLAN_RANK_0"));
}

const LeagueVisualTuning::Data& League(int64_t index)
{
    const ClubFunctions clubs = gamestate()->Clubs();
    // With 5 leagues, 7 becomes 4 and -2 becomes 0. The lower bound is applied last, so that
    // without any leagues, where the upper bound is -1, the result is still 0. Only the bounded
    // number is narrowed to int below.
    const int64_t nearest = std::max<int64_t>(std::min<int64_t>(index, clubs.GetLeagueCount() - 1), 0);
    const std::string id = clubs.GetLeagueClientAssetId(static_cast<int>(nearest));
    return Tuning::clubLeagueVisual()->GetData(id.empty() ? "Club_0" : id);
}

void OfferLeagues(TabSelectOptionsWidget& selector, int64_t selected, const Callback<int64_t>& onChange)
{
    // Cleared first, so that offering the leagues again does not add them twice.
    selector.ClearOptions();
    for (int index = 0; index < gamestate()->Clubs().GetLeagueCount(); ++index)
        selector.AddOption(ToText(index), ToUpper(League(index).DisplayName()));
    // Undoes the ToText that made the option's id, so onChange receives the league's index. The
    // callback is copied, since it is called after this function has returned.
    selector.SetTabCallback([onChange](const std::string& id) { onChange(ParseNumber<int64_t>(id)); });
    selector.SetSelectedIndex(ToText(selected));
}

std::string Country(const std::string& key)
{
    const Ref<CountryVisualTuning> table = Tuning::countryVisualTuning();
    // The match is exact, including upper and lower case.
    return std::ranges::count(table->GetCountries(), key) > 0 ? key : table->DefaultCountry;
}

void ShowFlag(DynamicImage& flag, const std::string& key)
{
    flag.SetSpriteName(Tuning::countryVisualTuning()->GetCountryData(Country(key)).flagSprite);
}

void ShowPicture(ProfilePicture& picture, const ClubMemberData& member, bool isUser)
{
    const auto state = gamestate();
    // The player's own picture comes from the game state, not from the member's record in the
    // club.
    if (isUser)
        return picture.SetupForSide(0, state);
    picture.OpponentSetup(state, member.fbid, member.Name, member.ProfilePicture, member.PortraitFrame);
}

void ShowInboxCount(PipWidget& pip, const std::shared_ptr<InboxStateData>& inbox)
{
    // A missing inbox and disabled clubs both count as zero messages.
    pip.Setup(inbox && ClubStateData::Enabled ? std::ssize(*inbox) : 0);
}

void PaintRow(bool isUser, Graphic& entryBg, Text& name, Graphic& medalBg, Text& medals)
{
    const auto& styles = Tuning::uiVisual()->screen.leaderboard;
    // Both styles set the same four colours, so a row that is painted again keeps none from its
    // former entry.
    const auto& style = isUser ? styles.userEntry : styles.entry;
    entryBg.SetColor(style.EntryBgColor);
    name.SetColor(style.EntryTextColor);
    medalBg.SetColor(style.ScoreBgColor);
    medals.SetColor(style.ScoreTextColor);
}

std::shared_ptr<ClubStateData> OwnClub()
{
    // Callers get a share in the record and can go on using it even if Instance is replaced
    // meanwhile.
    return ClubStateData::Instance && ClubStateData::Instance->isValid() ? ClubStateData::Instance : nullptr;
}

bool IsPlayerAloneIn(const ClubStateData& club)
{
    // The size alone is not enough: a club of one may be somebody else's.
    return club.Members.size() == 1 && club.isInClub(Plugin::GetTeamId());
}

bool AreCalloutsSkipped()
{
    return Preferences::GetInt("SkipFTUE") == 1;
}

void StateData::Show(bool isShown) const
{
    // Both objects switch together. Callers have to hide the other tabs themselves, as this knows
    // only its own.
    activeTabButton->SetActive(isShown);
    displayContainer->SetActive(isShown);
}

} // namespace ClubDisplay
