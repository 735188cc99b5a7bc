#pragma once

#include "client/Prelude.h"

#include <optional>
#include <string>
#include <vector>

// What was chosen when the package was built: the active one of the named configurations in the content folder.
class BuildConfig {
public:
    static constexpr const char* FileName = "buildconfig.bin";
    // The environment variable with the pass phrase of an enciphered file. A file of plain JSON needs none.
    static constexpr const char* kPassPhraseVariable = "DIAMOND_RALLY_BUILD_CONFIG_KEY";

    // Loads once. Throws when there is no active configuration, and then tries again at the next call.
    // A key chooses another configuration than the file's active one.
    static void Init(std::string_view key = {});
    static void Reload();
    // The JSON text of the file in that folder; none when it is missing.
    static std::optional<std::string> LoadConfigFile(const std::string& folder);

    // Empty before Init.
    static const std::string& ActiveConfig();

    // These throw before Init.
    static bool IsDevServer();
    // The one switch of everything that only developers may see.
    static bool IsDevBuild() { return IsDevServer(); }
    static bool UseDevCDN();
    static const std::string& NimbusHost();
    // What a player calls his version: the number that the build wrote, unless the configuration names one.
    static const std::string& P4ChangeList();
    static const std::string& Build();
    // For local copies of the game state: what development builds encipher them with, and the number that seals them.
    static const std::string& DevSaveKey();
    static int StateSeal();
    // Ed25519, in hexadecimal. Without one no hot-fix is loaded.
    static const std::string& HotFixPublicKey();
    // The device's id is appended to it.
    static const std::string& SurveyURL();
    static const std::string& SolenneApiKey();
    static const std::string& SolenneAppId();
    static const std::string& AdjustToken();
    static const std::vector<int>& AdjustKeys();
    // What the attribution service calls that milestone. Empty when the configuration does not say.
    static std::string AdjustEventCode(std::string_view eventName);
    static const std::string& GameAnalyticsGameKey();
    static const std::string& GameAnalyticsSecretKey();
};
