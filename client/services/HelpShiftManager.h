#pragma once

#include "client/common/Singleton.h"
#include "engine/data/Json.h"

// Opens the help desk, and tells it who is asking.
class HelpShiftManager : public PersistentSingleton<HelpShiftManager> {
public:
    // Both do nothing until a boot has completed.
    static void ShowFAQ();
    static void ShowConversation();

    static std::string_view SpenderTag(double revenue);

    std::string APP_ID;
    std::string API_KEY;
    std::string DOMAIN_NAME;

private:
    void OnAwake() override;
    void OnBootComplete();
    void Init();
    // False while the help desk cannot be shown.
    static bool Prepare(std::string_view header);
    void FillingBasicMetaData();
    void FillingDynamicMetaData();
    void SetMapValue(std::string_view key, Json value);
    void printMetadataInfo(std::string_view header) const;

    bool m_initialized = false;
    Json m_configMap = Json::Object();

    BOOST_DESCRIBE_CLASS(HelpShiftManager, (PersistentSingleton<HelpShiftManager>), (APP_ID, API_KEY, DOMAIN_NAME), (),
                         ())
};
