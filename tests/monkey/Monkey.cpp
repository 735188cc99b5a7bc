#include "tests/monkey/Monkey.h"

#include "client/audio/AudioManagerBehaviour.h"
#include "client/backend_kit/Plugin.h"
#include "client/match/engine/MatchUI.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/rules/competition/MatchFunctions.h"
#include "client/rules/core/Registry.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/rules/economy/CurrencyFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/startup/BootFlow.h"
#include "client/ui/framework/CurrencyHeaderWidget.h"
#include "client/ui/framework/HeaderPanelWidget.h"
#include "client/ui/framework/MenuManager.h"
#include "client/ui/hub/callouts/CalloutScreen.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/LiveObjects.h"
#include "engine/base/Strings.h"
#include "engine/core/Class.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "platform/ads/LocalAdNetwork.h"
#include "platform/game_service/LocalGameService.h"
#include "platform/offerwall/LocalOfferwall.h"
#include "platform/purchasing/LocalAppStore.h"
#include "platform/social_network/LocalSocialNetwork.h"
#include "tests/monkey/Days.h"
#include "tests/support/LocalService.h"
#include "tests/support/ResultsStage.h"
#include "tests/support/RulesStage.h"

#include <malloc.h>

#include <ranges>
#include <regex>

using namespace platform;

namespace {

constexpr size_t kStepsKept = 120;
constexpr int kLogEntriesShown = 12;
constexpr double kSecondsToHome = 60;
// The first matches cannot be left.
constexpr double kSecondsToHomeInTutorial = 1800;
constexpr int kLongestAbsence = 600;
constexpr const char* kReveal = "OpenCrateScreen";
constexpr double kSecondsToCountUp = 10;
// With every screen open there are 90,000, in 120 MB.
constexpr size_t kMostObjects = 200'000;
constexpr size_t kMostBytes = 300 << 20;
constexpr double kSecondsWithoutContent = 20;
// The sanitizers take their time.
#ifdef __SANITIZE_ADDRESS__
constexpr double kLongestFrame = 10;
#else
constexpr double kLongestFrame = 1;
#endif

// What the game rightly logs once the monkey has made a service or the backend fail, or has cut a match short.
constexpr std::string_view kOrderedErrors[] = {"A cheat ordered",
                                               " Cancelled",
                                               "GenericPopupScreen is null",
                                               "platform login timed out",
                                               "FTUE Steps out of order",
                                               "Game Play code is missing!"};

template<class Service>
StandIn& StandInOf()
{
    return Local<Service>();
}

const struct {
    StandIn& (*service)();
    const char* operation;
    // A silent login is a player who is still typing elsewhere, and the game waits two minutes for him.
    bool mayStaySilent = true;
} kRequests[] = {
    {StandInOf<LocalSocialNetwork>, "LogIn", false},          {StandInOf<LocalSocialNetwork>, "Get"},
    {StandInOf<LocalSocialNetwork>, "SendAppRequest", false}, {StandInOf<LocalOfferwall>, "RequestContent"},
    {StandInOf<LocalGameService>, "Authenticate", false},     {StandInOf<LocalGameService>, "GetAnotherServerAuthCode"},
};

// In the order in which somebody who wants to get out tries them.
constexpr const char* kWaysOut[] = {"#confirmForfeit", "#forfeitButton", "Accept", "New Team", "Collect",
                                    "#closeButton",    "Continue",       "Home",   "Leave",    "Tap to continue"};

std::string TopScreen()
{
    const Ref<Menu> top = MenuManager::PeekMenuStack();
    return top && MenuManager::IsActive(top) ? Class::Of(*top).name : Scenes::Active()->Name();
}

// A team over its salary cap is kept at the roster until a cheaper player joins it.
bool IsKeptAtRoster()
{
    return TopScreen() == "RosterScreen" && GameStage::State()->Cards().HasExceededSalaryCap();
}

// A hint may insist on its own button at the hub, as the one for the team's name does.
bool IsHome(bool isPastHints = false)
{
    if (!BootFlow::BootComplete)
        return false;
    return IsKeptAtRoster() ||
           (TopScreen() == "HubScreen" &&
            ((!isPastHints && CalloutScreen::Instance()->IsHighlightActive) || Onlooker().FindControl("Roster")));
}

// To a frame, with all else in the shade.
bool IsLed()
{
    const Ref<CalloutScreen> coach = CalloutScreen::Instance();
    return coach && coach->IsHighlightActive && coach->GetComponent<Canvas>()->IsEnabled();
}

// The rows of a list are one thing to him.
std::string KindOf(const SceneObject& control)
{
    std::string path = control.Path();
    std::erase_if(path, [](unsigned char c) { return std::isdigit(c); });
    return path;
}

// What the player may spend without being asked.
std::vector<int64_t> Purse()
{
    std::vector<int64_t> purse;
    if (BootFlow::BootComplete && GameServer::Registry::Initialized)
        for (const char* currency : {"Premium", "Regular", "Energy"})
            purse.push_back(GameStage::State()->Currency().GetBalance(currency));
    return purse;
}

// Without a game there is none.
bool HasFallen(const std::vector<int64_t>& before, const std::vector<int64_t>& now)
{
    return before.size() == now.size() && !std::ranges::equal(before, now, std::ranges::less_equal());
}

bool IsInReach(const SceneObject& object)
{
    return std::ranges::any_of(Onlooker().Controls(), [&](const Onlooker::SeenControl& control) {
        return control.object.Get() == &object && control.tapPlace;
    });
}

// The save's names for what the tuning defines. Only things of the content have names like "Pitcher4" and "maple_bat".
std::vector<std::string> IdsInUse(const std::string& save)
{
    static const std::regex kId(R"("[A-Z]?[a-z]\w*[_\d]\w*)");
    std::set<std::string> ids;
    for (const Files::Path& file : Files::List(Files::ProgramFolder() / "content/tuning")) {
        const std::string text = Files::ReadText(file);
        for (std::sregex_iterator id(text.begin(), text.end(), kId), end; id != end; ++id)
            if (ContainsText(save, id->str()))
                ids.insert(id->str().substr(1));
    }
    return {ids.begin(), ids.end()};
}

// Of this thread alone, so that a busy machine does not count.
double SecondsOfWork()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// Empty when it agrees with the rules.
std::string HeadersMistake()
{
    for (const Ref<CurrencyHeaderWidget>& counter :
         {HeaderPanelWidget::GetCoinsWidget(), HeaderPanelWidget::GetGemsWidget(),
          HeaderPanelWidget::GetTrophyWidget()}) {
        const std::string currency = EnumName(counter->GetCurrencyType());
        const int64_t balance = GameStage::State()->Currency().GetBalance(currency);
        const std::string shown = counter->Owner()->GetComponentInChildren<Text>()->GetText();
        if (shown != Format("{0:#,##0}", balance))
            return Format("The header shows {0} of {1}, and the rules have {2}", shown, currency, balance);
    }
    return {};
}

} // namespace

Monkey::Monkey(Player player, int seed)
    : GameStage(player == Player::Rich ? PlayerOfDay(seed) : player)
    , m_random(seed)
    , m_endsGames(player != Player::Calm)
{
    if (player == Player::Rich)
        Note("the day brings " + BeginDay(*this, seed));
    WatchFrames();
}

void Monkey::PlayFor(TimeSpan span)
{
    Report([&] {
        Check();
        while (m_secondsPlayed < span.TotalSeconds())
            Act();
        GoHome();
    });
}

void Monkey::PlayMatches(int count)
{
    m_followsCoach = true;
    Report([&] {
        AnswerFirstQuestions();
        while (Tutorial::HasTutorialMatchLeft())
            RulesStage::WinMatch();
        StartAgain();
        while (State()->Match().GamesPlayed() < count) {
            // Each lesson comes again and again, so that everything else gets its chance to come between.
            RulesStage::Do("Debug_ResetCallouts");
            ReceiveGift();
            PlayMatch();
            GoHome();
            const double end = m_secondsPlayed + m_random.Between(5, 60);
            while (m_secondsPlayed < end)
                Act();
            // Another video that never ends would keep him for most of his minute.
            Local<LocalAdNetwork>().video = LocalAdNetwork::Video::Watched;
            GoHome();
        }
    });
}

void Monkey::Report(const std::function<void()>& play)
{
    try {
        play();
    } catch (const std::exception& error) {
        const std::vector<std::string> steps(m_lastSteps.begin(), m_lastSteps.end());
        std::string log;
        for (const LogEntry& entry : LogEntries() | std::views::reverse | std::views::take(kLogEntriesShown))
            log.insert(0, "\n  " + entry.text.substr(0, 200));
        throw Error(Format("{0}\nThe last steps:\n{1}\nThe log ends with:{2}\n{3}", error.what(), Join(steps, "\n"),
                           log, Onlooker().Describe()));
    }
}

void Monkey::Act()
{
    // That is when many put the game away.
    if (m_endsGames && m_witness.SeesFinalBoard() && m_random.Value() < 0.5f)
        return EndGame();
    static constexpr struct {
        int inThousand;
        void (Monkey::*act)();
    } kActs[] = {
        {630, &Monkey::TapControl},   {100, &Monkey::TapTwice},   {40, &Monkey::TapTwoControls},
        {40, &Monkey::TapAnywhere},   {60, &Monkey::Drag},        {25, &Monkey::TypeSomething},
        {15, &Monkey::PressKey},      {35, &Monkey::Back},        {30, &Monkey::Idle},
        {5, &Monkey::LeaveAndReturn}, {2, &Monkey::EndGame},      {6, &Monkey::MoveClock},
        {6, &Monkey::BreakService},   {2, &Monkey::BreakBackend}, {4, &Monkey::GoHome},
    };
    int draw = m_random.Integer(0, 1000);
    for (const auto& [inThousand, act] : kActs) {
        if ((draw -= inThousand) < 0)
            return (this->*act)();
    }
}

void Monkey::TapControl()
{
    if (const std::optional<Control> control = PickControl())
        return TapOn(*control, OneOf({2, 10, 20, 30, 30, 45, 60}));
    TapAnywhere();
}

void Monkey::TapTwice()
{
    const std::optional<Control> control = PickControl();
    if (!control)
        return;
    // A question's answer pays some frames later.
    TapOn(*control, OneOf({4, 5, 8, 15}));
    const std::vector<int64_t> purse = Purse();
    const bool isStillThere = control->object && IsInReach(*control->object);
    Do("tap there again", InputScript().Tap(*control->tapPlace));
    if (!isStillThere && HasFallen(purse, Purse()))
        throw Error("The second tap has paid for something that the first one uncovered");
}

// The second is chosen before the first has changed the screen.
void Monkey::TapTwoControls()
{
    const std::optional<Control> first = PickControl(), second = PickControl();
    if (!first)
        return;
    const std::string step = "tap where " + second->object->Path() + " was";
    TapOn(*first, 0);
    Do(step, InputScript().Tap(*second->tapPlace));
}

void Monkey::TapAnywhere()
{
    const Vector2 place = AnyPlace();
    Do(Format("tap at ({0:0}, {1:0})", place.x, place.y), InputScript().Tap(place).Wait(m_random.Between(0, 0.8f)));
}

void Monkey::Drag()
{
    const Vector2 from = AnyPlace();
    Vector2 to = AnyPlace();
    // Most lists scroll up and down.
    if (m_random.Value() < 0.6f)
        to.x = from.x;
    Do(Format("drag from ({0:0}, {1:0}) to ({2:0}, {3:0})", from.x, from.y, to.x, to.y),
       InputScript().Drag(from, to, m_random.Between(0.05f, 0.6f)).Wait(m_random.Between(0, 0.5f)));
}

void Monkey::TypeSomething()
{
    const std::string text = OneOf<std::string>({"Night Owls", "Aces", "7", "   ", "<b><size=900>{0}{", "%s%n\\\"'",
                                                 "⚾🇯🇵 野球 نادي", "../..", std::string(300, 'W')});
    Do(Format("type \"{0}\"", text.substr(0, 40)), InputScript().Type(text));
}

void Monkey::PressKey()
{
    const Key key = OneOf({Key::Space, Key::Tab, Key::FourFingers, Key::Enter, Key::Backspace, Key::Left, Key::End});
    Do(Format("press {0}", EnumName(key)), InputScript().Press(key));
}

void Monkey::Back()
{
    Do("back", InputScript().Press(Key::Escape).WaitFrames(OneOf({0, 20, 30})));
}

void Monkey::Idle()
{
    const int seconds = OneOf({2, 3, 5, 15});
    Note(Format("wait {0} s", seconds));
    Pass(seconds);
}

void Monkey::LeaveAndReturn()
{
    const int seconds = OneOf({1, 30, 600, 4 * 3600});
    Do(Format("leave for {0} s", seconds), InputScript().Leave().WaitFrames(2));
    // The game measures an absence by its own clock, too, and treats all long ones alike.
    const int secondsToFeel = std::min(seconds, kLongestAbsence);
    Run(secondsToFeel);
    Wait(TimeSpan::FromSeconds(seconds - secondsToFeel));
    m_hasMadeTrouble = true;
    Do("return", InputScript().Return());
}

void Monkey::EndGame()
{
    if (!m_endsGames)
        return;
    if (BootFlow::BootComplete && m_random.Value() < 0.5f)
        MeetUpdate();
    StartAgain();
}

// The next version lacks something that the save uses. The game cannot tell which of the two was renamed.
void Monkey::MeetUpdate()
{
    EditSavedTeam([&](Json& team) {
        const std::string save = team.ToText();
        const std::vector<std::string> ids = IdsInUse(save);
        const std::string& id = ids.at(m_random.Integer(0, static_cast<int>(ids.size())));
        Note(Format("an update drops {0}", id));
        team = Json::Parse(Replace(save, '"' + id, "\"dropped_" + id));
    });
}

// What else he would have to play long for.
void Monkey::ReceiveGift()
{
    Note("a gift");
    static constexpr void (*kGifts[])() = {
        [] { RulesStage::Do("Debug_GrantCurrency", "RookieToken", "2"); },
        [] { RulesStage::Do("Debug_GrantCurrency", "EventToken", "20"); },
        [] { RulesStage::Do("Debug_GrantCurrency", "Premium", "100"); },
        [] { RulesStage::Do("Debug_GrantCards", "Pitcher1", 1); },
        [] { RulesStage::Do("Debug_GrantBats", "comet_bat", 1); },
        [] { RulesStage::Do("Debug_AddTeamXP", 200); },
    };
    OneOf(kGifts)();
}

void Monkey::PlayMatch()
{
    const int score = m_random.Integer(0, 6), opponentScore = m_random.Integer(0, 5);
    Note(Format("a match ends {0} to {1}", score, opponentScore));
    // The way to the field.
    Pass(2);
    AudioManagerBehaviour::StopMusic();
    Results::Play({.score = score, .opponentScore = opponentScore});
    MatchUI::ReturnToUI();
    if (!RunUntil([] { return TopScreen() == "MatchResultsScreen"; }))
        throw Error("The results do not show");
}

void Monkey::StartAgain()
{
    Note("restart");
    Restart();
    WatchFrames();
    m_hasMadeTrouble = false;
    Check();
}

void Monkey::MoveClock()
{
    const int minutes = OneOf({-60, 5, 60, 4 * 60, 12 * 60, 24 * 60, 3 * 24 * 60, 8 * 24 * 60});
    Note(Format("move the clock by {0} minutes", minutes));
    Wait(TimeSpan::FromMinutes(minutes));
}

void Monkey::BreakService()
{
    using Video = LocalAdNetwork::Video;
    const Video video = OneOf({Video::Placard, Video::None, Video::Watched, Video::Watched, Video::WatchedCloseFirst,
                               Video::WatchedNeverClosed, Video::ClosedEarly, Video::Never});
    Local<LocalAdNetwork>().video = video;

    using Payment = Purchasing::LocalAppStore::Payment;
    const Payment payment = OneOf({Payment::Sheet, Payment::Sheet, Payment::Paid, Payment::PaidWithBadReceipt,
                                   Payment::Declined, Payment::Deferred, Payment::Never});
    Local<Purchasing::LocalAppStore>().ApproveDeferredPayments();
    Local<Purchasing::LocalAppStore>().payment = payment;

    const auto& [service, operation, mayStaySilent] = OneOf(kRequests);
    const StandIn::Outcome worst = mayStaySilent ? StandIn::Outcome::Never : StandIn::Outcome::Refused;
    const StandIn::Reply reply =
        OneOf<StandIn::Reply>({{StandIn::Outcome::Refused}, {worst}, {StandIn::Outcome::Succeeded, 300}});
    service().SetNextReply(operation, reply);
    m_hasMadeTrouble = true;
    Note(Format("videos go way {0}, payments way {1}, and the next {2} way {3}", int(video), int(payment), operation,
                int(reply.outcome)));
}

void Monkey::BreakBackend()
{
    if (!BootFlow::BootComplete)
        return;
    const char* kind = OneOf<const char*>({"Client", "Server", "GameError"});
    Note(Format("the next post fails: {0}", kind));
    Plugin::CallQSDKFunction("DebugCommandError", kind);
    m_hasMadeTrouble = true;
}

void Monkey::GoHome()
{
    Note("go home");
    const double endOfPatience = m_secondsPlayed + kSecondsToHomeInTutorial;
    double limit = m_secondsPlayed + kSecondsToHome;
    std::string screen;
    for (int steps = 0; !IsHome(m_followsCoach); ++steps) {
        // A new team's minute begins after the tutorial, and he may have given up the old one on the way.
        if ((!BootFlow::BootComplete || Tutorial::HasTutorialMatchLeft()) && m_secondsPlayed < endOfPatience)
            limit = m_secondsPlayed + kSecondsToHome;
        if (m_secondsPlayed > limit)
            throw Error("The hub cannot be reached");
        if (const std::string previous = std::exchange(screen, TopScreen()); previous != screen) {
            steps = 0;
            // Whoever always leaves before the coach has spoken is sent back for ever.
            if (m_followsCoach)
                Pass(m_random.Between(0, 1));
            // A large pack takes more than a minute to unpack, and whoever was away for weeks has several.
            if (previous == kReveal || screen == kReveal)
                limit = std::max(limit, m_secondsPlayed + 2 * kSecondsToHome);
        }
        StepTowardsHome(steps);
    }
    CheckHeader();
    CheckFootprint();
}

// Any other button may start a match, so those come last.
void Monkey::StepTowardsHome(int stepsOnThisScreen)
{
    const Onlooker onlooker;
    for (const char* label : kWaysOut)
        if (const std::optional<Vector2> place = onlooker.FindControl(label); place && stepsOnThisScreen % 4 != 3)
            return Do(Format("tap {0}", label), InputScript().Tap(*place).Wait(0.3));

    // A match that cannot be left has to be played, with swings in no rhythm.
    if (const auto field = onlooker.FindControl("#hitArea"); field && stepsOnThisScreen % 8 != 0)
        return Do("swing", InputScript().Tap(*field).Wait(m_random.Between(0.5f, 2)));

    // No lesson may count on the back key, which not everybody knows.
    if (m_followsCoach && IsLed()) {
        const auto shade = onlooker.FindControl("#shades");
        return shade && stepsOnThisScreen % 4 != 3 ? Do("tap beside the frame", InputScript().Tap(*shade).Wait(0.3))
                                                   : TapControl();
    }
    if (stepsOnThisScreen % 8 == 0)
        return Do("back", InputScript().Press(Key::Escape).Wait(0.5));
    if (stepsOnThisScreen < 4)
        return Pass(0.2);
    TapControl();
}

// Rewards may still be flying in, and a popup may come that holds them back.
void Monkey::CheckHeader()
{
    for (int second = 0; IsHome() && !HeadersMistake().empty(); ++second) {
        if (second == kSecondsToCountUp)
            throw Error(HeadersMistake());
        Pass(1);
    }
}

void Monkey::Check()
{
    for (const std::string& error : TakeErrors()) {
        const auto isIn = [&](std::string_view words) { return error.find(words) != error.npos; };
        if (!m_hasMadeTrouble || std::ranges::none_of(kOrderedErrors, isIn))
            throw Error(Format("The log has an error: {0}\n{1}", error,
                               std::ranges::find(LogEntries(), error, &LogEntry::text)->trace));
    }
    if (const double seconds = std::exchange(m_longestFrame, 0); seconds > kLongestFrame)
        throw Error(Format("A frame took {0:0.0} s", seconds));
    if (!BootFlow::BootComplete || !GameServer::Registry::Initialized)
        return;
    for (const auto& [currency, amount] : State()->Currency().GetCopyOfBalance())
        if (amount < 0)
            throw Error(Format("The balance of {0} is {1}", currency, amount));
    m_witness.Compare();
}

void Monkey::CheckFootprint()
{
    ForgetOldLogEntries();
    const size_t objects = CountLiveObjects(), bytes = mallinfo2().uordblks;
    if (objects > kMostObjects || bytes > kMostBytes)
        throw Error(Format("The game has grown to {0} objects and {1} MB", objects, bytes >> 20));
}

void Monkey::CheckForContent(const Onlooker& onlooker)
{
    const auto canTap = [](const Control& control) { return control.tapPlace.has_value(); };
    if (!onlooker.Texts().empty() || std::ranges::any_of(onlooker.Controls(), canTap))
        m_lastSight = m_secondsPlayed;
    else if (m_secondsPlayed - m_lastSight > kSecondsWithoutContent)
        throw Error("The screen stays empty");
}

void Monkey::WatchFrames()
{
    Engine::Current().Join(FrameStep::Platform, [this] { m_frameStart = SecondsOfWork(); });
    Engine::Current().Join(FrameStep::Cameras, [this] {
        m_longestFrame = std::max(m_longestFrame, SecondsOfWork() - m_frameStart);
        s_screensSeen.insert(TopScreen());
        m_witness.Listen();
    });
}

// He is curious: the less often he has tapped a thing, the more it tempts him. That takes him to the deepest screens.
std::optional<Monkey::Control> Monkey::PickControl()
{
    const Onlooker onlooker;
    CheckForContent(onlooker);
    std::optional<Control> choice;
    float total = 0;
    for (const Control& control : onlooker.Controls()) {
        if (!control.tapPlace)
            continue;
        const float temptation = 1.0f / static_cast<float>(1 + m_taps[KindOf(*control.object)]);
        total += temptation;
        if (m_random.Between(0, total) <= temptation)
            choice = control;
    }
    return choice;
}

void Monkey::TapOn(const Control& control, int framesAfter)
{
    ++m_taps[KindOf(*control.object)];
    Do("tap " + control.object->Path(), InputScript().Tap(*control.tapPlace).WaitFrames(framesAfter));
}

void Monkey::Do(std::string step, const InputScript& script)
{
    Note(std::move(step));
    const double start = Clock::RealTime();
    Play(script);
    m_secondsPlayed += Clock::RealTime() - start;
    Check();
    // Deleting the account ends the game.
    if (Engine::Current().IsQuitRequested())
        StartAgain();
}

void Monkey::Pass(double seconds)
{
    Run(seconds);
    m_secondsPlayed += seconds;
    Check();
}

void Monkey::Note(std::string step)
{
    m_lastSteps.push_back(Format("  {0:0.0} s  {1}: {2}", m_secondsPlayed, TopScreen(), step));
    if (m_lastSteps.size() > kStepsKept)
        m_lastSteps.pop_front();
}

Vector2 Monkey::AnyPlace()
{
    const float x = m_random.Value();
    return Screen::Size() * Vector2{x, m_random.Value()};
}
