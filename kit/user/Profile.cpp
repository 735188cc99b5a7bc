// The player's name, picture and settings.

#include "kit/core/Errors.h"
#include "kit/core/Rule.h"
#include "kit/shared/Notices.h"
#include "kit/shared/Player.h"
#include "kit/shared/Wallet.h"

#include <algorithm>

namespace kit {
namespace {

std::string LowerCase(Text text)
{
    std::string lower(text);
    for (char& letter : lower)
        if (letter >= 'A' && letter <= 'Z')
            letter += 'a' - 'A';
    return lower;
}

bool IsBlank(Text text)
{
    return text.find_first_not_of(" \t\r\n") == Text::npos;
}

int64_t CountLetters(Text utf8)
{
    return std::ranges::count_if(utf8, [](char byte) { return (byte & 0xC0) != 0x80; });
}

Node ProfanityList(const Game& game)
{
    return game.Tuning("kitrules")["Profanity"];
}

bool IsProfane(const Game& game, Text text)
{
    std::string rest = LowerCase(text);
    for (const std::string& harmless : ProfanityList(game)["Whitelist"].Texts())
        while (!IsBlank(harmless) && rest.find(harmless) != std::string::npos)
            std::fill_n(&rest[rest.find(harmless)], harmless.size(), ' ');
    return std::ranges::any_of(ProfanityList(game)["Blacklist"].Texts(),
                               [&](Text word) { return rest.find(word) != std::string::npos; });
}

// A "Result" of true rejects the name.
json::object ApproveName(const Game& game, Text name)
{
    const bool isProfane = IsProfane(game, name);
    return {{"Result", isProfane || IsBlank(name)}, {"Profanity", isProfane}};
}

json::object UpdatePlayerName(Game& game, Text name)
{
    const Edit user = game.Data("User");
    const bool isFree = !user["HasChangedName"].Bool() || user["Id"].Text("") == name;
    const Bag price = isFree ? Bag() : Bag(game.Tuning("game")["NameChange"]["Cost"]);
    const bool fits = CountLetters(name) <= game.Tuning("kitrules")["Account"]["MaxNameLength"].Int();
    if (IsBlank(name) || !fits || !CanAfford(game, price))
        return {{"name", user["Id"]}, {"success", false}};

    Pay(game, price);
    user["Id"].Set(name);
    user["HasChangedName"].Set(true);
    return {{"name", name}, {"success", true}};
}

bool ShowsCard(Text picture)
{
    const std::string kind = LowerCase(picture);
    return kind != "facebook" && kind != "none";
}

void SetProfilePicture(Game& game, Text picture)
{
    const Node card = game.Tuning("cards")["Cards"][picture];
    const bool isFree = card.Exists() && card["Rarity"].Int() <= 1;
    Require(!ShowsCard(picture) || isFree || Owned(game, Collection::Cards).Has(picture), "Not the player's card");
    game.Data("User")["ProfilePicture"].Set(picture);
}

void SetProfilePortrait(Game& game, Text portrait)
{
    Require(portrait.empty() || game.Kit("Cosmetics")["Portraits"]["Owned"].Contains(portrait),
            "Not the player's frame");
    game.Data("User")["ProfilePortrait"].Set(portrait);
}

// An update may have dropped the card or the frame.
void ReplaceDropped(Game& game, const SessionStarted&)
{
    const Edit user = game.Data("User");
    if (const std::string picture = user["ProfilePicture"].Text();
        ShowsCard(picture) && !Definitions(game, Collection::Cards).Has(picture))
        user["ProfilePicture"].Set("none");
    if (const std::string frame = user["ProfilePortrait"].Text();
        !frame.empty() && !game.Tuning("kitrules")["Cosmetics"]["Portraits"].Has(frame))
        user["ProfilePortrait"].Set("");
}

json::value CurrentClub(const Game& game)
{
    const Node id = game.Data("User")["ClubId"];
    return id.Text("").empty() ? json::value() : id.Json();
}

const Listener<SessionStarted> kReplaceDropped{ReplaceDropped};

const Module<"user_core"> kCore{
    {"get", [](const Game& game, Text name) { return Plain(game.Data("User")[name]); }},
    {"get_profile_picture", [](const Game& game) { return game.Data("User")["ProfilePicture"].Text(); }},
    {"get_profile_portrait", [](const Game& game) { return game.Data("User")["ProfilePortrait"].Text(); }},
    {"get_user_install_country", [](const Game& game) { return game.Kit("Settings")["Country"].Text(); }},
    // New players are in no walk: -1.
    {"get_current_blocking_tutorial_progress", [](const Game& game) { return game.Kit("Settings")["Walk"].Int(-1); }},
};

const Module<"user_manager"> kManager{
    {"get_start_date", [](const Game& game) { return game.Data("User")["FirstLogIn"].Number(); }},
    {"get_allow_local_notifications",
     [](const Game& game) { return game.Kit("Settings")["PushNotifications"].Bool(); }},
    {"get_participating_experiments", [] { return json::object(); }},
};

const Commands kCommands{
    {"UpdatePlayerName", UpdatePlayerName},
    {"ChangeNameSkip", [](Game& game) { game.Data("User")["HasChangedName"].Set(true); }},
    {"SetProfilePicture", SetProfilePicture},
    {"SetProfilePortrait", SetProfilePortrait},
    {"SetViewedNewProfilePortraits", [](Game& game) { game.Kit("Cosmetics")["Portraits"]["New"].Set(Ids()); }},
    {"PrivacyPolicyAccepted", [](Game& game) { game.Kit("Settings")["Privacy"].Set(true); }},
    {"SetAllowPushNotifications", [](Game& game, bool isOn) { game.Kit("Settings")["PushNotifications"].Set(isOn); }},
    {"SetBlockingTutorialProgress", [](Game& game, int64_t step) { game.Kit("Settings")["Walk"].Set(step); }},
};

const Functions kFunctions{
    {"IsPrivacyPolicyAccepted", [](const Game& game) { return game.Kit("Settings")["Privacy"].Bool(false); }},
    {"GetPrivacyPolicyURL",
     [](const Game& game) { return game.Tuning("kitrules")["Account"]["PrivacyPolicyURL"].Text(); }},
    {"GetTermsOfServiceURL",
     [](const Game& game) { return game.Tuning("kitrules")["Account"]["TermsOfServiceURL"].Text(); }},
    {"GetProfanityList", ProfanityList},
    {"GetCurrentClan", CurrentClub},
};

const Requests kRequests{
    {"ApproveName", ApproveName},
    {"GetChatProfanityList", ProfanityList},
};

} // namespace
} // namespace kit
