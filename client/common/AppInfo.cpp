/*
 * Supplies the one shared AppInfo and builds the store link and bundle names from its overridable
 * parts.
 */
#include "client/common/AppInfo.h"

#include "engine/base/Format.h"

namespace Vantor::Build {

const AppInfoBase& AppInfoBase::Instance()
{
    // Made at the first call, and handed out as the base type.
    static const AppInfo s_instance;
    return s_instance;
}

std::string AppInfoBase::GetAppRatingURL() const
{
    return "https://store.example/apps/details?id=" + BUNDLE_IDENTIFIER_GOOGLE();
}

std::vector<std::string> AppInfoBase::EnabledLanguages() const
{
    return {"English"};
}

std::vector<std::string> AppInfoBase::AsianLanguages() const
{
    return {"Japanese", "Korean", "Russian", "Chinese_Simplified", "Chinese_Traditional"};
}

std::string AppInfoBase::BundleId(std::string_view account, std::string_view store) const
{
    // For AppInfo, Google's is "com.vantor.android.free.pitchduel".
    return Format("com.{0}.{1}.{2}", account, store, SHORT_GAME_NAME());
}

} // namespace Vantor::Build
