/*
 * Describes the application's identity: its names, version, store ids and languages. Callers reach
 * it through AppInfoBase::Instance(), and the virtual methods let AppInfo replace a shared
 * default. The bundle names are put together by BundleId from an account, a store part and the
 * short game name, so a change to one of these alters the names built from it.
 */
#pragma once

#include "client/Prelude.h"

#include <string>
#include <string_view>
#include <vector>

namespace Vantor::Build {

// Who the application is. It holds what all of the company's games share.
class AppInfoBase {
public:
    virtual ~AppInfoBase() = default;

    static const AppInfoBase& Instance();

    virtual std::string COMPANY_NAME_ID() const { return "vantorgames"; }
    virtual std::string LONG_GAME_NAME() const = 0;
    virtual std::string ICON_NAME() const = 0;
    virtual std::string SHORT_GAME_NAME() const = 0;
    virtual std::string VERSION_NUMBER() const = 0;
    virtual std::string IOS_APP_STORE_ID() const = 0;

    // The defaults use COMPANY_NAME_ID() as the account, so overriding that method changes those
    // that are not overridden themselves.
    virtual std::string BUNDLE_IDENTIFIER_AMAZON() const { return BundleId(COMPANY_NAME_ID(), "amazon"); }
    virtual std::string BUNDLE_IDENTIFIER_GOOGLE() const { return BundleId(COMPANY_NAME_ID(), "google.free"); }
    virtual std::string BUNDLE_IDENTIFIER_IOS() const { return BundleId(COMPANY_NAME_ID(), "ios"); }
    virtual std::string BUNDLE_IDENTIFIER_ENGINE() const { return BundleId(COMPANY_NAME_ID(), "engine"); }
    virtual std::string GetAppRatingURL() const;

    virtual std::vector<std::string> EnabledLanguages() const;
    virtual std::vector<std::string> AsianLanguages() const;

protected:
    std::string BundleId(std::string_view account, std::string_view store) const;
};

} // namespace Vantor::Build

using Vantor::Build::AppInfoBase;

class AppInfo final : public AppInfoBase {
public:
    // A constant as well as a method, so it can be used at compile time and without an instance.
    // It ends every bundle name.
    static constexpr std::string_view kShortGameName = "pitchduel";
    // The host of the links that open the game.
    static constexpr std::string_view APPLINK_URL = "links.diamondrally.example";

    std::string LONG_GAME_NAME() const override { return "Diamond Rally"; }
    std::string ICON_NAME() const override { return "Diamond Rally"; }
    std::string SHORT_GAME_NAME() const override { return std::string(kShortGameName); }
    std::string VERSION_NUMBER() const override { return "4.12.2"; }
    std::string IOS_APP_STORE_ID() const override { return "id0000000000"; }

    // These overrides replace the account. The iOS name is not among them and keeps the base's
    // account: "com.vantorgames.ios.pitchduel".
    std::string BUNDLE_IDENTIFIER_AMAZON() const override { return BundleId(kPublisherAccount, "amazon"); }
    std::string BUNDLE_IDENTIFIER_GOOGLE() const override { return BundleId(kPublisherAccount, "android.free"); }
    std::string BUNDLE_IDENTIFIER_ENGINE() const override { return BundleId(kPublisherAccount, "engine"); }

private:
    static constexpr std::string_view kPublisherAccount = "vantor";
};
