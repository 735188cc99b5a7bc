#include "tests/support/GameStage.h"

#include "client/common/BuildConfig.h"
#include "client/match/presentation/tutorial/TutorialTuning.h"
#include "client/rules/competition/OpScheduler.h"
#include "client/rules/core/tuning/TuningData.h"
#include "client/rules/economy/LoginRewardsFunctions.h"
#include "client/rules/economy/PendingRewardsFunctions.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/rules/economy/StoreFunctions.h"
#include "client/session/GameNimbusRequests.h"
#include "client/session/GameStateApi.h"
#include "client/session/QSDKManager.h"
#include "client/session/Tuning.h"
#include "client/startup/BootFlow.h"
#include "client/startup/SplashScreen.h"
#include "engine/assets/FileIndex.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Files.h"
#include "engine/core/Scene.h"
#include "engine/core/SimulatedDate.h"
#include "engine/device/Folders.h"
#include "tests/support/Leagues.h"
#include "tests/support/Origin.h"
#include "tests/support/RulesStage.h"

#include <gtest/gtest.h>

#include <fstream>
#include <map>

namespace {

// Without the checksum, which the kit does not ask for.
std::string Edited(const std::string& save, const std::function<void(Json&)>& edit)
{
    const Json saved = Json::Parse(save);
    Json team = saved.Find("Content") ? saved.At("Content") : saved;
    edit(team);
    return team.ToText();
}

std::string FileOfTeam()
{
    return "saves/teams/" + QSDKManager::GetTeamId() + ".json";
}

} // namespace

// What a data folder held, and when.
struct GameStage::Save {
    std::map<std::string, std::string> files;
    std::optional<DateTime> time;

    static Save OfRunningGame()
    {
        const Files::Path folder = Engine::Current().Settings().dataFolder;
        const FileIndex index = FileIndex::OfFolder(folder);
        Save save{.time = Clock::UtcNow()};
        for (const std::string& path : index.Paths())
            save.files[path] = AsText(Files::ReadBytes(folder / path));
        return save;
    }

    // Or its popup would come up in every story that waits for a day. ResumeNews (Progression.h) undoes it.
    Save WithCalendarStopped() &&
    {
        return EditTeam([](Json& team) { team.Find("KitData")->Find("Login")->Set("Today", Json::Parse("46000")); });
    }

    // Or one would come up in every story that plays a few matches. The kit's cheat starts them all the same.
    Save WithOffersPutOff(const RulesStage& story) &&
    {
        return EditTeam([&](Json& team) {
            Json& cooldowns = *team.Find("GameData")->Find("Store")->Find("salesOffersCoolDown");
            for (const auto& [id, offer] : story.tuning->specialoffers->SpecialOffers)
                if (!offer.Hidden)
                    cooldowns.Set(id, Json::Parse("4000000000"));
        });
    }

    // Or its badge would stand on the hub. A story that wants news sends it (Inbox.h).
    Save WithoutNews() &&
    {
        return EditTeam([](Json& team) {
            std::erase_if(team.Find("KitData")->Find("Inbox")->Items(), [](const Json& message) {
                return message.At("Payload").At("Category").AsText() == "Global";
            });
        });
    }

    Save EditTeam(const std::function<void(Json&)>& edit)
    {
        std::string& file = files.at(FileOfTeam());
        file = Edited(file, edit);
        return std::move(*this);
    }

    // Not through Files, which waits for the disk.
    void Restore() const
    {
        for (const auto& [path, bytes] : files) {
            const Files::Path file = Files::Path(Engine::Current().Settings().dataFolder) / path;
            std::filesystem::create_directories(file.parent_path());
            std::ofstream(file, std::ios::binary) << bytes;
        }
    }
};

namespace {

constexpr double kSecondsToSettle = 0.5;

// A new player is past the tutorial after three matches.
void PlayTutorial()
{
    RulesStage::Do("UpdatePlayerName", "Slugger");
    for (int match = 0; match < 3; ++match)
        RulesStage::WinMatch();
}

// Or the hub would reveal it.
void Deliver(RulesStage& stage)
{
    bool isDelivered = false;
    GameNimbusRequests::PostBulkCommands("ClaimReward", [&](bool success, auto&, auto&) { isDelivered = success; });
    ASSERT_TRUE(stage.RunUntil([&] { return isDelivered; }));
    for (const std::string& receipt :
         stage.api.PendingRewards().GetPendingRewardsByType(GameServer::PendingReward::Type::NoType))
        RulesStage::Do("ConfirmSeenReward", receipt);
}

void ClaimRewards(RulesStage& stage)
{
    RulesStage::Do("GrantFirstTimeActiveDailyReward");
    const auto prizes = QSDKManager::GetRewardMessages(false);
    for (const GameServer::InboxRewardMessageData& prize : prizes.value())
        RulesStage::Do("InboxReadMsg", prize.MsgId);
    const auto anyType = static_cast<GameServer::PendingReward::Type>(~0);
    for (const std::string& id : stage.api.PendingRewards().GetPendingRewardsByType(anyType))
        RulesStage::Do("ClaimPendingReward", id);

    Deliver(stage);

    const auto rewards = stage.api.PendingRewards();
    for (const std::string& id : rewards.GetPendingRewardsByType(GameServer::PendingReward::Type::ChoiceReward))
        RulesStage::Do("ClaimPendingChoiceReward", id, rewards.GetPendingRewardData(id)->choiceCards.at(0).choice1);
    Deliver(stage);
}

void LookAtOffers(const RulesStage& stage)
{
    RulesStage::Do("RefreshSalesOffers");
    std::vector<std::string> forMoney, forGems, offers;
    stage.api.Store().ShouldDisplaySpecialOffers(Clock::UtcNow(), forMoney, forGems, offers);
    for (const std::string& offer : offers)
        RulesStage::Do("DisplaySalesOffer", offer);
}

// The one that runs, and the next run of each. A test that waits for longer meets an announcement.
void HearOfEvents()
{
    const auto anyType = GameServer::OpsTuningType::Invalid;
    for (const auto& event : GameServer::OpScheduler().GetEventModeScheduleSorted(true, true, anyType))
        RulesStage::Do("ViewedNewActiveEventDialog", event.modeId);
}

// Whatever the hub would bring up by itself. A new popup or callout gets its line here.
void SeeToEverything(RulesStage& stage)
{
    for (const char* command :
         {"PrivacyPolicyAccepted", "SkipAllFTUE", "AttemptUpdateRewards", "AttemptUpdateSeasonPass", "SeasonPassShown"})
        RulesStage::Do(command);
    ClaimRewards(stage);
    LookAtOffers(stage);
    RulesStage::Do("Debug_ClearWeeklyTournament");
    Leagues::Look();
    HearOfEvents();
}

// Whose login calendar is stopped is not told of new seasons either, nor of the league.
bool IsSparedNews()
{
    return GameStage::State()->LoginRewards().GetFirstDayTimeRemaining() > TimeSpan::FromDays(365);
}

// Or news of the league would follow every win and every wait. For those, a story forgets what was last viewed.
void KeepUpWithLeague(std::shared_ptr<Leagues::Weekly>& known)
{
    const auto league = Leagues::Weekly::Instance;
    if (!GameServerManager::IsReady() || std::exchange(known, league) == league)
        return;
    if (league && league->Current && Leagues::Weekly::LastViewed() && IsSparedNews())
        Leagues::Weekly::SetLastViewed(league->Current);
}

bool IsInScene(std::string_view name)
{
    return Scenes::Active()->Name() == name;
}

} // namespace

// Each story is played once in a program, and on the kit alone.
const GameStage::Save& GameStage::SaveOf(Player player)
{
    static std::map<Player, Save> saves{{Player::New, {}}};
    if (saves.contains(player))
        return saves[player];

    if (player == Player::Rich) {
        RichPlayer story;
        RulesStage::Do("ViewedNewCardDisplay", "Pitcher7");
        SeeToEverything(story);
        return saves[player] = Save::OfRunningGame().WithOffersPutOff(story).WithCalendarStopped().WithoutNews();
    }
    RulesStage story;
    PlayTutorial();
    SeeToEverything(story);
    return saves[player] = Save::OfRunningGame().WithOffersPutOff(story).WithCalendarStopped().WithoutNews();
}

GameStage::GameStage(Player player, std::string buildConfig)
    : GameStage(SaveOf(player), std::move(buildConfig))
{}

GameStage::GameStage(const Save& save, std::string buildConfig)
    : Stage(Content::Shipped)
    , m_buildConfig(std::move(buildConfig))
{
    save.Restore();
    Start(save.time.value_or(Clock::UtcNow()));
}

void GameStage::Restart()
{
    const DateTime now = Clock::UtcNow();
    Stage::Restart();
    Start(now);
}

void GameStage::AwaitBoot()
{
    const auto isAsking = [] {
        const Ref<SplashScreen> splash = Scenes::FindComponent<SplashScreen>();
        return splash && !splash->logoScreen->IsActiveSelf();
    };
    const auto isPlaying = [] { return BootFlow::BootComplete && !Scenes::FindComponent<SplashScreen>(); };
    ASSERT_TRUE(RunUntil([&] { return isPlaying() || isAsking() || IsInScene("PopupDialog"); })) << "The boot hangs";
    // Or no story would find an opponent before its tenth match.
    if (BootFlow::BootComplete && IsSparedNews())
        Tuning::tutorial()->numberOfBotMatches = 0;
    Run(kSecondsToSettle);
}

void GameStage::AnswerFirstQuestions()
{
    Tap("Accept");
    Tap("New Team");
    ASSERT_TRUE(RunUntil([] { return BootFlow::BootComplete; })) << "The boot hangs";
    AwaitBoot();
}

void GameStage::Wait(TimeSpan span)
{
    Clock::MoveSimulatedDate(span);
    SetKitClock();
    if (BootFlow::BootComplete && IsSparedNews() && State()->SeasonPass().IsUpdateRequired(Clock::UtcNow())) {
        RulesStage::Do("AttemptUpdateSeasonPass");
        RulesStage::Do("SeasonPassShown");
    }
}

void GameStage::EditSavedTeam(const std::function<void(Json&)>& edit)
{
    const Files::Path file = Folders::EngineFile(FileOfTeam());
    const std::string edited = Edited(Files::ReadText(file), edit);
    std::ofstream(file) << edited;
}

void GameStage::Start(DateTime now)
{
    BuildConfig::Init(m_buildConfig);
    // Ahead of the game, which would start it without the cheats, on the real clock and with a team id of chance.
    Plugin::Initialize("pitchduel", Plugin::BuildVersionNumber(1, 0, 0), Class::Named("QSDKCallbacks"), true);
    if (!Plugin::LoadInstallationId())
        Plugin::AddKeychainTeamId(NewPlayersTeamId());
    m_kitTime = 0;
    Clock::MoveSimulatedDate(now - Clock::UtcNow());
    SetKitClock();
    Engine::Current().Join(FrameStep::Platform, [this] { SetKitClock(); });
    // On the heap, because the engine calls a copy.
    Engine::Current().Join(FrameStep::Platform, [known = std::make_shared<std::shared_ptr<Leagues::Weekly>>()] {
        KeepUpWithLeague(*known);
    });

    Engine::Current().Boot();
    SceneLoader::Load(0);
    AwaitBoot();
}

void GameStage::SetKitClock()
{
    const int64_t now = Clock::UtcNow().WholeUnixSeconds();
    if (Plugin::IsInitialized() && std::exchange(m_kitTime, now) != now)
        Plugin::CallQSDKFunction("DebugCommandSimulateDeviceTime", now);
}
