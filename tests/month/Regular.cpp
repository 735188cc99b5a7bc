#include "tests/month/Regular.h"

#include "client/match/engine/phases/MatchManager.h"
#include "client/match/presentation/modes/GameModeData.h"
#include "client/startup/BootManager.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/ui/Graphic.h"
#include "tests/support/Pupil.h"

#include <charconv>

namespace {

constexpr double kVisit = 20 * 60;
// A tap that opens a crate's next card counts, too, and an event may end with three crates.
constexpr int kMostVainTaps = 400;
constexpr int kCoinsToKeep = 1500;
constexpr int kGemsForPack = 150;
constexpr const char* kBench = "popupBottomPanel/list/content/cardsPanel";

// What he taps when something stands between him and the hub, in the order of his preference. He takes what is given,
// declines what costs, and leaves.
constexpr const char* kAnswers[] = {
    "#option1",      "Surprise Me", "Accept",       "New Team",        "Collect",      "Claim",     "Save for Free",
    "Rename",        "No Thanks",   "Not now",      "#declineButton",  "#skipButton",  "#okButton", "Great!",
    "Continue",      "Let's Go!",   "#claimButton", "#continueButton", "#closeButton", "Close",     "Quit",
    "#cancelButton", "Home",        "#homeButton",  "#backButton",
};

// The event that a match belongs to, or else its world.
std::string NameOf(const PreMatchData& match)
{
    if (match.gameModeData)
        return match.gameModeData->gameModeTuningKey;
    if (match.opsTuningType != GameServer::OpsTuningType::Invalid)
        return std::string(EnumName(match.opsTuningType));
    return Format("world {0}", match.worldId);
}

// "12,500" is one number.
double NumberIn(std::string_view text)
{
    const std::string digits = Replace(std::string(text), ",", "");
    const size_t start = digits.find_first_of("0123456789");
    double number = 0;
    if (start != digits.npos)
        std::from_chars(digits.data() + start, digits.data() + digits.size(), number);
    return number;
}

} // namespace

const Regular::Wish Regular::kWishes[] = {
    {"rewards", &Regular::CollectRewards, 30}, {"crate", &Regular::OpenCrates, 0},
    {"timer", &Regular::StartCrateTimer, 0},   {"quests", &Regular::ClaimQuests, 60},
    {"pass", &Regular::ClaimPass, 60},         {"team", &Regular::ImproveTeam, 240},
    {"store", &Regular::VisitStore, 600},      {"mail", &Regular::ReadMail, 600},
    {"club", &Regular::VisitClub, 900},        {"league", &Regular::LookAtLeague, 3000},
    {"pegball", &Regular::PlayPegball, 1000},  {"event", &Regular::PlayEvent, 400},
    {"match", &Regular::PlayMatch, 0},
};

Regular::Regular(float timingError, int seed)
    : MatchStage(Player::New)
    , m_seed(seed * 1000)
{
    batter.timingError = timingError;
}

Day Regular::PlayDay()
{
    m_day = {};
    m_hasLookedAtTeam = false;
    m_eventsPlayed = 0;
    const double begin = m_played;
    if (m_played > 0)
        Return();
    else
        LearnToPlay();
    while (m_played - begin < kVisit) {
        const double before = m_played;
        Act();
        m_day.deeds[m_deed] += (m_played - before) / 60;
    }
    const double end = m_played;
    // Whatever he has begun he brings to its end.
    while (!IsAtTheHub())
        Act();
    Day day = Day::Now();
    day.deeds = m_day.deeds;
    day.games = m_day.games;
    day.minutesIdle = m_day.minutesIdle;
    day.minutesPlayed = (end - begin) / 60;
    Leave();
    return day;
}

void Regular::LearnToPlay()
{
    const double begin = Clock::RealTime();
    Pupil pupil(*this);
    pupil.Arrive();
    pupil.Graduate();
    m_played += Clock::RealTime() - begin;
}

void Regular::Act()
{
    if (Scenes::FindComponent<MatchManager>())
        return StandAtThePlate();
    if (!IsAtTheHub())
        return Answer();
    m_vainTaps.clear();
    if (ChooseAtTheHub())
        return;
    m_day.minutesIdle += 0.5;
    m_deed = "nothing";
    Pass(30);
}

void Regular::StandAtThePlate()
{
    Join(++m_seed);
    const std::string name = NameOf(Before());
    const double begin = m_played;
    while (match) {
        // The coach has a word now and then, and waits for a tap.
        if (Sees("Tap to continue"))
            TapAt({540, 900});
        for (const char* label : {"No Thanks", "Quit", "Continue"})
            Try(label, 0);
        Pass(1);
        if (m_played - begin > 1800)
            throw Error("The match does not end\n" + Onlooker().Describe());
    }
    const auto& [own, other] = After().playersMatchStats;
    m_day.games.emplace_back(name, Format("{0}:{1}", own.score, other.score));
}

bool Regular::ChooseAtTheHub()
{
    for (const auto& [name, fulfil, pause] : kWishes) {
        if (m_played < m_nextThought[name])
            continue;
        // What came to nothing on another screen is not tried again at once either.
        if ((this->*fulfil)() || !IsAtTheHub()) {
            m_deed = name;
            m_nextThought[name] = m_played + pause;
            return true;
        }
    }
    return false;
}

void Regular::Answer()
{
    const Onlooker onlooker;
    for (const char* label : kAnswers) {
        const auto place = onlooker.FindControl(label);
        if (!place)
            continue;
        // Twice in vain is enough.
        int& vainTaps = m_vainTaps[Format("{0} at {1:0} {2:0}", label, place->x, place->y)];
        if (vainTaps > 2)
            continue;
        TapAt(*place);
        vainTaps = Onlooker().FindControl(label) == place ? vainTaps + 1 : 0;
        return;
    }
    const int tries = ++m_vainTaps["anywhere"];
    if (tries > kMostVainTaps)
        throw Error("He is stuck\n" + onlooker.Describe());
    if (tries % 5 == 4)
        Play(InputScript().Press(Key::Escape));
    else
        TapAt({540, 400});
}

bool Regular::CollectRewards()
{
    return HasBadge("xp/viewScreenPip") && Try("#bar/xp");
}

bool Regular::OpenCrates()
{
    if (Try("OPEN", 0) || (HasBadge("freeCrate/badge") && Try("#HubScreen/freeCrate", 0)))
        return true;
    return (Sees("10/10") || HasBadge("homerunCrateTransform/crateReady")) && Try("#homerunCrateTransform", 0);
}

// One runs at a time.
bool Regular::StartCrateTimer()
{
    return Try("UNLOCK", 0) && Try("#startUnlockButton");
}

bool Regular::ClaimQuests()
{
    if (!HasBadge("questButton/questBadge") || !Try("#questButton"))
        return false;
    for (const char* tab : {"Daily", "Weekly", "Goals"}) {
        Try(tab, 0.5);
        for (int claims = 0; claims < 8 && Try("Claim", 0.5); ++claims)
            while (Sees("Tap to continue") || CanTap("Collect"))
                Answer();
    }
    return true;
}

bool Regular::ClaimPass()
{
    if (!HasBadge("seasonPassWidget/availableRewardsPip") || !Try("#seasonPassWidget"))
        return false;
    for (const char* tab : {"#rewardTab", "#challengesTab"}) {
        Try(tab, 0);
        for (int claims = 0; claims < 8 && (Try("Claim", 0.5) || Try("#free/claim", 0)); ++claims)
            Settle(tab);
    }
    return true;
}

// At each position he fields the best that he can pay for, and makes it better.
bool Regular::ImproveTeam()
{
    if (m_isSavingForEvent)
        return false;
    const auto hasBadge = [&](const char* badge) { return HasBadge(Format("rosterButton/{0}", badge)); };
    if (!std::ranges::any_of(std::array{"newBadge", "upgradeBadge", "swapBadge"}, hasBadge) || !Try("#rosterButton"))
        return false;
    Pass(2);
    const bool isFirstLook = !std::exchange(m_hasLookedAtTeam, true);
    for (const char* position : {"Pitcher", "Catcher", "FirstBase", "SecondBase", "ThirdBase", "ShortStop", "LeftField",
                                 "CenterField", "RightField", "DesignatedHitter"}) {
        const std::string place = Format("ActiveDeckItemPanel/{0}", position);
        if (Cards(place).empty())
            break;
        if (isFirstLook || HasBadge(place + "/upgradeBadge") || HasBadge(place + "/swapBadge"))
            ImprovePosition(place);
    }
    return true;
}

void Regular::ImprovePosition(const std::string& place)
{
    const Card fielded = Cards(place).front();
    const auto [cost, cap] = TeamCost();
    const int room = cap - cost + fielded.cost;
    TapAt(fielded.place);
    UpgradeBench();

    const std::vector<Card> bench = Cards(kBench);
    const Card* best = nullptr;
    for (const Card& card : bench)
        if (card.level > 0 && card.cost <= room && (!best || card.Worth() > best->Worth()))
            best = &card;
    if (best) {
        TapAt(best->place);
        Try("Swap", 0.3);
    }
    // Nothing may lie over the roster any more.
    for (int steps = 0; steps < 10 && !Await([&] { return !Cards(place).empty(); }, 1.5); ++steps)
        Answer();
}

// Each upgrade teaches the team something, whoever gets it.
void Regular::UpgradeBench()
{
    for (int upgrades = 0; upgrades < 8; ++upgrades) {
        const std::vector<Card> bench = Cards(kBench);
        const auto ready = std::ranges::find(bench, true, &Card::hasCopies);
        if (ready == bench.end())
            return;
        TapAt(ready->place);
        const bool canPay = Try("UPGRADE", 0.3);
        Settle("#PlayerSelectPopup/closeButton");
        if (!canPay)
            return;
    }
}

bool Regular::VisitStore()
{
    if (!Try("#storeButton"))
        return false;
    Try("#itemsTab");
    for (int gifts = 0; gifts < 3 && Try("#freeItem/claimButton", 1); ++gifts)
        Settle("#itemsTab");
    BuyPlayers();
    if (NumberOn("gems/currencyText") > kGemsForPack && Try("#cardPacksTab")) {
        for (int page = 0; page < 5 && NumberOn("cardPacksPanel//purchaseButton/price") != kGemsForPack; ++page)
            Try("#cardPacksPanel/rightArrow");
        if (NumberOn("cardPacksPanel//purchaseButton/price") == kGemsForPack)
            Try("#cardPacksPanel/purchaseButton") && Try("Yes");
    }
    return true;
}

// The players stand below the bats and the gear. He keeps enough coins for his upgrades.
void Regular::BuyPlayers()
{
    constexpr const char* kOffers = "playerCards/tiles/StoreItemTile/purchaseContainer";
    for (int swipes = 0; swipes < 8 && Places(kOffers).empty(); ++swipes)
        Swipe();
    for (const Vector2 offer : Places(kOffers))
        for (int buys = 0; buys < 4 && NumberOn("coins/currencyText") > kCoinsToKeep; ++buys) {
            TapAt(offer);
            if (Try("Yes", 1))
                Settle("#itemsTab");
        }
}

bool Regular::ReadMail()
{
    return HasBadge("socialButton/pip") && Try("#socialButton") && Try("Claim");
}

bool Regular::VisitClub()
{
    if (!Try("#clubsButton"))
        return false;
    Try("#callouts/tapArea", 0.5);
    if (Try("#dynamicClubsList/content/0", 1))
        return Try("#joinButton");
    Settle("#clubsButton");
    if (!Try("#messagesTab"))
        return true;
    // He may help each mate once, and ask again when his last request is over.
    for (int gifts = 0; gifts < 3 && Try("#donateButton", 1) && Try("OK"); ++gifts)
        Settle("#messagesTab");
    if (Try("Card Request", 0) && Try("#cardChoice") && Try("Request") && Try("OK"))
        Settle("#messagesTab");
    return true;
}

bool Regular::LookAtLeague()
{
    return Try("#leaderboardButton");
}

bool Regular::PlayPegball()
{
    if (!HasBadge("pegballAvailable") || !Try("#pegballButton"))
        return false;
    for (int balls = 0; balls < 12 && Try("SWING!", 8); ++balls)
        Pass(3);
    return true;
}

// He begins each day with the newest, which stands last. Then the tiles take turns.
bool Regular::PlayEvent()
{
    m_isSavingForEvent = false;
    const std::vector<Vector2> tiles = Places("leftWidgetList/HubEventTile");
    if (tiles.empty())
        return false;
    TapAt(tiles[tiles.size() - 1 - m_eventsPlayed++ % tiles.size()]);
    static constexpr const char* kWayIn[] = {
        "Join the Hunt",
        "Choose Difficulty",
        "Rookie",
        "Select",
        "OK",
        "Yes",
        "Enter",
        "#GameModeInfoPopupScreen/nextButton",
        "#BigSwingRaceRulesPopupScreen/nextButton",
        "#startButton",
        "SWING!",
        "#playButton",
        "PLAY",
        "#okButton",
    };
    for (int steps = 0; steps < 60; ++steps) {
        if (Scenes::FindComponent<MatchManager>())
            return true;
        // He would rather earn the fee than trade gems for it.
        if (Sees("Short of Coins")) {
            m_isSavingForEvent = true;
            --m_eventsPlayed;
            return false;
        }
        if (CanTap("#startButton"))
            Try("#ownBat", 0);
        if (!std::ranges::any_of(kWayIn, [&](const char* label) { return !IsAtTheHub() && Try(label, 0); }))
            Pass(1);
    }
    return false;
}

bool Regular::PlayMatch()
{
    if (!Try("#HubScreen/playButton") || !Try("One on One") || !Try("#WorldSelectScreen/playButton"))
        return false;
    Try("#MatchSetupScreen/playButton", 3);
    // The offer of a bat.
    Try("#GenericPopupScreen/closeButton", 0.5);
    Try("#BoostSelectScreen/playButton");
    if (Try("#MetagameBatSelectScreen/ownBat", 1))
        Try("#MetagameBatSelectScreen/startButton");
    return Await([] { return !!Scenes::FindComponent<MatchManager>(); }, 30);
}

bool Regular::IsAtTheHub() const
{
    return CanTap("#HubScreen/playButton") && CanTap("#homeButton");
}

std::vector<Vector2> Regular::Places(std::string_view path) const
{
    std::vector<Vector2> places;
    for (const Onlooker::SeenControl& control : Onlooker().Controls())
        if (control.tapPlace && control.object->Path().find(path) != std::string::npos)
            places.push_back(*control.tapPlace);
    return places;
}

std::vector<Regular::Card> Regular::Cards(std::string_view path) const
{
    const Onlooker onlooker;
    std::vector<Card> cards;
    for (const Onlooker::SeenControl& control : onlooker.Controls()) {
        if (!control.tapPlace || control.object->Path().find(path) == std::string::npos)
            continue;
        Card card{.place = *control.tapPlace};
        // The bar with its copies hangs below a tile.
        Rect tile = control.bounds;
        tile.min.y -= tile.size.y / 4;
        tile.size.y *= 1.25f;
        for (const Onlooker::SeenText& text : onlooker.Texts()) {
            if (!tile.Contains(text.centre))
                continue;
            const std::string name = text.writer->Owner()->Name();
            if (name == "level")
                card.level = static_cast<int>(NumberIn(text.text));
            if (name == "cost")
                card.cost = static_cast<int>(NumberIn(text.text));
            if (const size_t slash = text.text.find('/'); name == "progressText" && slash != std::string::npos)
                card.hasCopies = NumberIn(text.text) >= NumberIn(text.text.substr(slash));
        }
        cards.push_back(card);
    }
    return cards;
}

int Regular::NumberOn(std::string_view path) const
{
    for (const Onlooker::SeenText& text : Onlooker().Texts())
        if (text.writer->Owner()->Path().find(path) != std::string::npos)
            return static_cast<int>(NumberIn(text.text));
    return 0;
}

std::pair<int, int> Regular::TeamCost() const
{
    for (const Onlooker::SeenText& text : Onlooker().Texts())
        if (text.text.starts_with("$") && text.text.find('/') != std::string::npos)
            return {static_cast<int>(NumberIn(text.text)),
                    static_cast<int>(NumberIn(text.text.substr(text.text.find('/'))))};
    return {};
}

// Answers whatever has come up until that can be tapped again.
void Regular::Settle(std::string_view label)
{
    m_vainTaps.clear();
    for (int steps = 0; steps < 40 && !CanTap(label); ++steps)
        Answer();
}

bool Regular::HasBadge(std::string_view path) const
{
    return std::ranges::any_of(Onlooker().Graphics(), [&](const Ref<Graphic>& graphic) {
        return graphic->Owner()->Path().find(path) != std::string::npos;
    });
}

bool Regular::Await(const std::function<bool()>& happens, double patience)
{
    const double begin = Clock::RealTime();
    const bool hasHappened = RunUntil(happens, patience);
    m_played += Clock::RealTime() - begin;
    return hasHappened;
}

bool Regular::Try(std::string_view label, double patience)
{
    const bool comes = CanTap(label) || (patience > 0 && Await([&] { return CanTap(label); }, patience));
    if (comes)
        TapAt(*Onlooker().FindControl(label));
    return comes;
}

void Regular::TapAt(Vector2 place)
{
    Play(InputScript().Tap(place));
    Pass(0.9);
}

void Regular::Swipe()
{
    Play(InputScript().Drag({540, 700}, {540, 1100}, 0.5));
    Pass(0.5);
}

void Regular::Pass(double seconds)
{
    Run(seconds);
    m_played += seconds;
    if (const auto errors = TakeErrors(); !errors.empty())
        throw Error(engine::Join(errors, "\n") + "\n" + Onlooker().Describe());
}

void Regular::Leave()
{
    Play(InputScript().Leave().WaitFrames(2));
    Wait(TimeSpan::FromSeconds(86'400 - kVisit));
}

void Regular::Return()
{
    Play(InputScript().Return());
    // The test has moved the date alone, and after a night the game begins anew.
    BootManager::HandleApplicationPaused(false, 86'400 - kVisit);
    AwaitBoot();
}
