#include "client/rules/core/tuning/TuningCallerExtensions.h"
#include "client/ui/framework/MainPanel.h"
#include "client/ui/hub/HubScreen.h"
#include "client/ui/hub/SettingsScreen.h"

// All that the tuning may call: where an app link can lead (deeplink.json).
namespace {

using GameServer::TuningCallable;

constexpr auto kStatic = GameServer::TuningFunctionType::Static_Function;

const TuningCallable kPlay{kStatic, "HubScreen", "OnPlayButton", +[] { HubScreen::Instance()->OnPlayButton(); }};
const TuningCallable kPage{kStatic, "MainPanel", "PageClick", +[](int page) {
                               if (page >= MainPanel::Clubs && page <= MainPanel::Store)
                                   MainPanel::PageClick(page);
                           }};
const TuningCallable kSettings{kStatic, "SettingsScreen", "Show", +[] { SettingsScreen::Show(); }};

} // namespace
