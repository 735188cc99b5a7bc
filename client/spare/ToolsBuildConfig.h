#pragma once

#include "client/Prelude.h"

#include <boost/describe/class.hpp>

#include <string>
#include <vector>

// The richer form in which the build tools keep the build configuration. The game never reads it.
namespace Vantor::Build::BuildConfig {

struct BuildData {
    std::string P4ChangeList;
    std::string Build;
};
BOOST_DESCRIBE_STRUCT(BuildData, (), (P4ChangeList, Build))

struct DebugData {
    std::string PersonalTuningSignature;
};
BOOST_DESCRIBE_STRUCT(DebugData, (), (PersonalTuningSignature))

struct ThirdPartyData {
    std::string SolenneApiKey;
    std::string SolenneAppId;
    std::string SolenneHostName;
    std::string TapjoySDKKey_Android;
    std::string TapjoySDKKey_iOS;
    std::string GameAnalyticsGameKey_Android;
    std::string GameAnalyticsSecretKey_Android;
    std::string GameAnalyticsGameKey_iOS;
    std::string GameAnalyticsSecretKey_iOS;
};
BOOST_DESCRIBE_STRUCT(ThirdPartyData, (),
                      (SolenneApiKey, SolenneAppId, SolenneHostName, TapjoySDKKey_Android, TapjoySDKKey_iOS,
                       GameAnalyticsGameKey_Android, GameAnalyticsSecretKey_Android, GameAnalyticsGameKey_iOS,
                       GameAnalyticsSecretKey_iOS))

struct ConfigData {
    bool IsDevServer = true;
    bool SkipCodePatching = false;
    std::string NimbusHost;
    // The key of an entry of BuildConfigInternal::ThirdParty.
    std::string ThirdParty;
};
BOOST_DESCRIBE_STRUCT(ConfigData, (), (IsDevServer, SkipCodePatching, NimbusHost, ThirdParty))

template<class Data>
struct Named {
    std::string key;
    Data value;

    BOOST_DESCRIBE_CLASS(Named, (), (key, value), (), ())
};

struct BuildConfigInternal {
    std::string EditorActive;
    std::string Active;
    bool ForceActive = false;
    BuildData Build;
    DebugData Debug;
    std::vector<Named<ThirdPartyData>> ThirdParty;
    std::vector<Named<ConfigData>> Configs;
};
BOOST_DESCRIBE_STRUCT(BuildConfigInternal, (), (EditorActive, Active, ForceActive, Build, Debug, ThirdParty, Configs))

} // namespace Vantor::Build::BuildConfig
