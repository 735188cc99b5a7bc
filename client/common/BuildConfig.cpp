#include "client/common/BuildConfig.h"

#include "client/common/FileUtil.h"
#include "client/session/JsonSaver.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/core/Engine.h"
#include "engine/data/JsonMapping.h"
#include "engine/device/Folders.h"
#include "platform/journal/Journal.h"

#include <cstdlib>

namespace {

struct BuildConfigData {
    std::string SolenneApiKey;
    std::string SolenneAppId;
    bool IsDevServer = true;
    bool UseDevCDN = false;
    std::string NimbusHost;
    std::string P4ChangeList;
    std::string Build;
    std::string DevSaveKey;
    int StateSeal = 0;
    std::string HotFixPublicKey;
    std::string SurveyURL;
    std::string AdjustToken;
    std::vector<int> AdjustKeys{0, 0, 0, 0, 0};
    // By the name of the event.
    Json AdjustEventCodes;
    std::string GameAnalyticsGameKey_Android;
    std::string GameAnalyticsSecretKey_Android;
    std::string GameAnalyticsGameKey_iOS;
    std::string GameAnalyticsSecretKey_iOS;
};
BOOST_DESCRIBE_STRUCT(BuildConfigData, (),
                      (SolenneApiKey, SolenneAppId, IsDevServer, UseDevCDN, NimbusHost, P4ChangeList, Build, DevSaveKey,
                       StateSeal, HotFixPublicKey, SurveyURL, AdjustToken, AdjustKeys, AdjustEventCodes,
                       GameAnalyticsGameKey_Android, GameAnalyticsSecretKey_Android, GameAnalyticsGameKey_iOS,
                       GameAnalyticsSecretKey_iOS))

struct NamedConfig {
    std::string key;
    BuildConfigData value;
};
BOOST_DESCRIBE_STRUCT(NamedConfig, (), (key, value))

struct BuildConfigInternal {
    std::string Active;
    std::vector<NamedConfig> Configs;
};
BOOST_DESCRIBE_STRUCT(BuildConfigInternal, (), (Active, Configs))

std::optional<BuildConfigData> s_data;
std::string s_activeConfig;

const StartupHook kReload{StartupHook::Reset, &BuildConfig::Reload};

const BuildConfigData& Data()
{
    if (!s_data)
        throw Error("The build configuration is read before BuildConfig::Init");
    return *s_data;
}

bool IsJson(std::string_view text)
{
    try {
        return Json::Parse(text).IsObject();
    } catch (const FormatError&) {
        return false;
    }
}

void LoadActiveConfig(std::string_view key)
{
    const std::string folder = Folders::Packaged();
    const std::optional<std::string> text = BuildConfig::LoadConfigFile(folder);
    Log::Info("build config init\n");
    Log::Info(folder);
    if (!text)
        return;

    Log::Info("build config made it!\n");
    const auto file = ReadJson<BuildConfigInternal>(Json::Parse(*text), Dialect::Engine);
    s_activeConfig = key.empty() ? file.Active : key;
    Log::Info("build config using active config: " + s_activeConfig);
    if (const auto active = std::ranges::find(file.Configs, s_activeConfig, &NamedConfig::key);
        active != file.Configs.end())
        s_data = active->value;
    if (s_data && s_data->P4ChangeList.empty())
        s_data->P4ChangeList = FileUtil::LoadStreamingAssetsText("version").value_or("");
}

} // namespace

void BuildConfig::Init(std::string_view key)
{
    if (s_data)
        return;
    s_activeConfig.clear();
    Guard([&] { LoadActiveConfig(key); });
    if (!s_data)
        throw Error("Failed to find buildconfig with key '" + s_activeConfig + "'.");
    if (IsDevBuild())
        platform::Journal::Open();
}

void BuildConfig::Reload()
{
    s_data.reset();
    s_activeConfig.clear();
}

std::optional<std::string> BuildConfig::LoadConfigFile(const std::string& folder)
{
    const std::string path = std::filesystem::path(folder) / FileName;
    if (std::optional<std::string> plain = FileUtil::LoadText(path); !plain || IsJson(*plain))
        return plain;

    const char* passPhrase = std::getenv(kPassPhraseVariable);
    if (!passPhrase)
        throw FormatError(
            Format("'{0}' is not plain JSON, and {1} holds no pass phrase for it", path, kPassPhraseVariable));
    return EncryptedJsonSaver(AsBytes(passPhrase)).Load(path);
}

const std::string& BuildConfig::ActiveConfig()
{
    return s_activeConfig;
}

bool BuildConfig::IsDevServer()
{
    return Data().IsDevServer;
}

bool BuildConfig::UseDevCDN()
{
    return Data().UseDevCDN;
}

const std::string& BuildConfig::NimbusHost()
{
    return Data().NimbusHost;
}

const std::string& BuildConfig::P4ChangeList()
{
    return Data().P4ChangeList;
}

const std::string& BuildConfig::Build()
{
    return Data().Build;
}

const std::string& BuildConfig::DevSaveKey()
{
    return Data().DevSaveKey;
}

int BuildConfig::StateSeal()
{
    return Data().StateSeal;
}

const std::string& BuildConfig::HotFixPublicKey()
{
    return Data().HotFixPublicKey;
}

const std::string& BuildConfig::SurveyURL()
{
    return Data().SurveyURL;
}

const std::string& BuildConfig::SolenneApiKey()
{
    return Data().SolenneApiKey;
}

const std::string& BuildConfig::SolenneAppId()
{
    return Data().SolenneAppId;
}

const std::string& BuildConfig::AdjustToken()
{
    return Data().AdjustToken;
}

const std::vector<int>& BuildConfig::AdjustKeys()
{
    return Data().AdjustKeys;
}

std::string BuildConfig::AdjustEventCode(std::string_view eventName)
{
    const Json* code = Data().AdjustEventCodes.Find(eventName);
    return code ? code->AsText() : "";
}

const std::string& BuildConfig::GameAnalyticsGameKey()
{
    return Data().GameAnalyticsGameKey_Android;
}

const std::string& BuildConfig::GameAnalyticsSecretKey()
{
    return Data().GameAnalyticsSecretKey_Android;
}
