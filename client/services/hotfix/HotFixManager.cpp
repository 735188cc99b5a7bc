#include "client/services/hotfix/HotFixManager.h"

#include "client/common/BuildConfig.h"
#include "client/services/hotfix/HotFixBindings.h"
#include "client/startup/AssetBundleLoader.h"
#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Crypto.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(HotFixManager);

namespace {

const StartupHook kReload{StartupHook::Reset, [] {
                              HotFixCore::appdomain.reset();
                              HotFixCore::Finish_Loading = false;
                              HotFixCore::Loading_Error.clear();
                          }};

// Quietly: most versions of the game have no hot-fix.
std::optional<std::string> Read(std::string_view name)
{
    const Ref<TextAsset> asset = Resources::Find<TextAsset>(name);
    if (!asset)
        return std::nullopt;
    Log::Info(Format("Reading {0}", name));
    return asset->content;
}

void Verify(const std::string& code)
{
    if (BuildConfig::HotFixPublicKey().empty())
        throw Error("This build has no public key with which to check a hot-fix");
    const std::string signature = Read(HotFixManager::kSignatureName).value_or("");
    if (!Crypto::IsSignedBy(Crypto::FromHex(BuildConfig::HotFixPublicKey()), AsBytes(code), AsBytes(signature)))
        throw Error(Format("The signature of {0} is missing or does not fit", HotFixManager::DLL_FILENAME));
}

// The signature does not cover the symbols, so they get into the interpreter and the log only as a plain file name.
std::string SourceName(const std::optional<std::string>& symbols)
{
    const std::string name = Trim(symbols.value_or(""));
    const auto isPlain = [](unsigned char letter) {
        return std::isalnum(letter) || std::string_view("._-/").find(letter) != std::string_view::npos;
    };
    return !name.empty() && std::ranges::all_of(name, isPlain) ? name : std::string(HotFixManager::DLL_FILENAME);
}

void LoadAssembly(platform::Interpreter& interpreter)
try {
    const std::optional<std::string> code = Read(HotFixManager::DLL_FILENAME);
    if (!code)
        return;
    const std::optional<std::string> symbols = Read(HotFixManager::PDB_FILENAME);
    Verify(*code);
    interpreter.Load(*code, SourceName(symbols));
} catch (...) {
    Log::Exception(std::current_exception());
    HotFixCore::Loading_Error = "Loading Assembly Failed";
    HotFixCore::Finish_Loading = true;
    Log::Error(HotFixCore::Loading_Error);
}

} // namespace

Routine HotFixManager::LoadHotFix()
{
    co_await Until([] { return AssetBundleLoader::Instance() && AssetBundleLoader::Instance()->Finish_Loading; });
    // A reboot brings another manager, but what runs on the first interpreter cannot move.
    if (HotFixCore::appdomain)
        co_return;

    HotFixCore::appdomain = std::make_shared<platform::Interpreter>();
    LoadAssembly(*HotFixCore::appdomain);
    InitializeHotFix(*HotFixCore::appdomain);
}
