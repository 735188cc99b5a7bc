#include "client/common/BuildConfig.h"
#include "client/services/hotfix/HotFixManager.h"
#include "client/services/hotfix/HotFixRuntimeIntercepter.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/base/Crypto.h"
#include "engine/base/Format.h"
#include "engine/core/RegisterClass.h"
#include "engine/core/Transform.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>
#include <openssl/evp.h>

using namespace HotFixRuntimeIntercepter;
using namespace platform;
using namespace testing;

class Tally : public Component {
public:
    int Add(int amount) { return count += amount; }
    static std::string Greet(const std::string& name) { return "Hello, " + name; }

    int count = 0;
    engine::Ref<SceneObject> friendOf;

    BOOST_DESCRIBE_CLASS(Tally, (Component), (count, friendOf, Add, Greet), (), ())
};
REGISTER_CLASS(Tally);

namespace {

constexpr std::string_view kHotFix = R"(
local Base = {Inherited = function() return "base" end}
local Score = setmetatable({}, {__index = Base})
function Score.Bonus(runs, name) return name .. (runs * 2) end
function Score.Begin() LogWarning(12) end
function Score.Fail() error("dropped the ball") end
function Score.Reach() return tostring(io or os or package or require or load or dofile or loadfile or debug) end
function Score.Move(from) return Quaternion(0, 0, 0, 1) * (from + Vector3(1, 0, 0)) * 2 end
function Score.Rewrite(text)
  local box = FromJson(text)
  box.runs[#box.runs + 1] = 0.5
  return ToJson(box)
end
function Score.Equip(object)
  local walker = object:AddComponent("Game.Walker")
  return walker == object:GetComponent("Game.Walker") and object:GetComponent("Game.Score") == nil
end
function Score.EquipNothing(object) object.AddComponent(7, "Tally") end
function Score.Greet() return CallStatic("Tally", "Greet", "Ann") end
function Score.Pry(object) return getmetatable(object) end

local Walker = {}
function Walker:OnWake()
  local tally = self.gameObject:AddComponent("Tally")
  tally.count = 100
  tally.friendOf = self.gameObject
end
function Walker:OnUpdate()
  local tally = self.gameObject:GetComponent("Tally")
  tally.friendOf.position = Vector3(tally:Add(1), tally.count, 0)
end

return {["Game.Score"] = Score, ["Game.Walker"] = Walker})";

struct HotFix : Test {
    struct Delivery {
        std::string code{kHotFix};
        std::string signature;
        std::string publicKey;
        std::string symbols = "score.lua\n";
    };

    static Delivery Signed(std::string_view code = kHotFix)
    {
        const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"),
                                                                      EVP_PKEY_free);
        const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> signer(EVP_MD_CTX_new(), EVP_MD_CTX_free);
        Bytes signature(64);
        Bytes publicKey(32);
        size_t size = signature.size();
        EVP_DigestSignInit(signer.get(), nullptr, nullptr, nullptr, key.get());
        EVP_DigestSign(signer.get(), signature.data(), &size, AsBytes(code).data(), code.size());
        EVP_PKEY_get_raw_public_key(key.get(), publicKey.data(), &size);
        return {std::string(code), std::string(AsText(signature)), Crypto::ToHex(publicKey)};
    }

    void Start(const Delivery& delivery)
    {
        const auto deliver = [&](std::string_view name, std::string_view bytes) {
            stage.WriteContent(Format("resources/{0}.bytes", name), bytes);
        };
        deliver(HotFixManager::DLL_FILENAME, delivery.code);
        deliver(HotFixManager::PDB_FILENAME, delivery.symbols);
        deliver(HotFixManager::kSignatureName, delivery.signature);
        stage.WriteContent(BuildConfig::FileName,
                           R"({"Active": "A", "Configs": [{"key": "A", "value": {"HotFixPublicKey": ")" +
                               delivery.publicKey + "\"}}]}");
        stage.Restart();
        BuildConfig::Init();
        StartManager();
    }

    void StartManager()
    {
        const auto bundles = stage.Add<AssetBundleLoader>();
        stage.Add<HotFixManager>();
        stage.Frame(2);
        EXPECT_FALSE(HotFixCore::appdomain || ContainsType("Game.Score"));
        bundles->Finish_Loading = true;
        stage.Frame();
    }

    static ScriptValue Call(const char* function, const ScriptValues& arguments = {})
    {
        return HijackWithReturn("Game.Score", function, arguments);
    }

    Stage stage;
};

TEST_F(HotFix, WithoutOneTheGameStartsQuietly)
{
    StartManager();
    EXPECT_EQ(HotFixCore::Loading_Error, "");
    EXPECT_FALSE(ShouldHijack("Game.Score", "Bonus", 2));
}

TEST_F(HotFix, OnlyWhatTheBuildsKeyHasSignedIsLoaded)
{
    const Delivery sound = Signed();
    Delivery changed = sound;
    changed.code.replace(changed.code.find("runs * 2"), 8, "runs * 3");
    Delivery withForgedSymbols = Signed("return {");
    withForgedSymbols.symbols = "score.lua\nA line of the forger's";
    const std::pair<Delivery, const char*> cases[] = {
        {changed, "does not fit"},
        {{.signature = "", .publicKey = sound.publicKey}, "does not fit"},
        {{.signature = Signed().signature, .publicKey = sound.publicKey}, "does not fit"},
        {{.signature = sound.signature, .publicKey = "abcd"}, "does not fit"},
        {{.signature = sound.signature}, "no public key"},
        {Signed("return {"), "score.lua:1:"},
        {withForgedSymbols, "Android.dll:1:"},
        {Signed("while true do end"), "instructions"},
        {Signed("return 7"), "table of types"},
        {Signed("\x1bLua"), "binary chunk"},
    };
    for (const auto& [delivery, reason] : cases) {
        Start(delivery);
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr(reason), "Loading Assembly Failed"));
        EXPECT_EQ(HotFixCore::Loading_Error, "Loading Assembly Failed");
        EXPECT_TRUE(HotFixCore::Finish_Loading);
        EXPECT_FALSE(ContainsType("Game.Score"));
    }
}

TEST_F(HotFix, AHijackTakesACallOver)
{
    Start(Signed());
    const std::tuple<const char*, ScriptValues, ScriptValue> cases[] = {
        {"Bonus", {21, "runs: "}, "runs: 42"},
        {"Inherited", {}, "base"},
        {"Reach", {}, "nil"},
        {"Pry", {engine::Ref<Object>(SceneObject::Create("Object"))}, false},
        {"Greet", {}, "Hello, Ann"},
        {"Move", {Vector3{1, 2, 3}}, Vector3{4, 4, 6}},
        {"Rewrite", {R"({"team": "Otters", "runs": [1]})"}, R"({"runs":[1,0.5],"team":"Otters"})"},
    };
    for (const auto& [function, arguments, result] : cases)
        EXPECT_TRUE(Call(function, arguments) == result) << function;
}

TEST_F(HotFix, ErrorsReachTheCallerAndLeaveTheInterpreterUsable)
{
    Start(Signed());
    EXPECT_THAT([] { Call("Fail"); }, ThrowsMessage<ScriptError>(HasSubstr("score.lua:6: dropped the ball")));
    EXPECT_THROW(Call("EquipNothing", {engine::Ref<Object>(SceneObject::Create("Object"))}), ScriptError);
    EXPECT_THROW(Call("Rewrite", {"not JSON"}), ScriptError);
    EXPECT_TRUE(Call("Missing") == ScriptValue());
    EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Game.Score.Missing does not exist")));

    EXPECT_FALSE(ShouldHijack("Game.Score", "Move", 2));
    EXPECT_FALSE(ShouldHijack("Game.Score", "Move", 1)) << "The first look-up decides";
    EXPECT_TRUE(Call("Inherited") == ScriptValue("base"));
}

TEST_F(HotFix, ARunawayIsStoppedAndTheNextCallStartsAfresh)
{
    Start(Signed(R"(return {["Game.Score"] = {
        Spin = function() while true do end end,
        SpinAndCatch = function() while true do pcall(function() while true do end end) end end,
        SpinThroughTheGame = function() while true do ToJson(1); for i = 1, 1000 do end end end,
        Swell = function() return ("x"):rep(1 << 30) end,
        Share = function() local box = {}; for i = 1, 60 do box = {box, box} end; return ToJson(box) end,
        Hoard = function() local all = {}; while true do all[#all + 1] = ("x"):rep(1 << 20) end end,
        Work = function() for i = 1, 1000 do end; return #("x"):rep(1 << 22) end}})"));
    const std::pair<const char*, const char*> cases[] = {
        {"Spin", "instructions"},       {"SpinAndCatch", "instructions"}, {"SpinThroughTheGame", "instructions"},
        {"Share", "too many for JSON"}, {"Swell", "not enough memory"},   {"Hoard", "not enough memory"}};
    for (const auto& runaway : cases) {
        SCOPED_TRACE(runaway.first);
        EXPECT_THAT([&] { Call(runaway.first); }, ThrowsMessage<ScriptError>(HasSubstr(runaway.second)));
        EXPECT_TRUE(Call("Work") == ScriptValue(int64_t{1} << 22));
    }
}

TEST_F(HotFix, AnInjectionRunsIfThereIsOneAndLogsWithItsPlace)
{
    Start(Signed());
    InjectBefore("Game.Score", "Begin");
    InjectAfter("Game.Score", "Missing");
    InjectAfter("Game.Missing", "Begin");
    EXPECT_EQ(stage.LogEntries().back().type, LogType::Warning);
    EXPECT_THAT(stage.LogEntries().back().text, StartsWith("12\nstack traceback:\n\tscore.lua:5:"));
}

TEST_F(HotFix, AnInterpretedBehaviourLivesOnItsObjectThroughAReboot)
{
    Start(Signed());
    const auto object = SceneObject::Create("Runner");
    EXPECT_TRUE(Call("Equip", {engine::Ref<Object>(object)}) == ScriptValue(true));
    stage.Add<HotFixManager>();
    stage.Frame(3);
    EXPECT_EQ(object->GetTransform()->Position(), (Vector3{103, 103, 0}));
}

} // namespace
