#pragma once

#include "client/Prelude.h"
#include "engine/core/Component.h"

namespace platform {
class Interpreter;
}

// What became of the hot-fix in this run.
namespace HotFixCore {

// Null until the bundles are in. It holds no types while there is no hot-fix, and after a failure.
inline std::shared_ptr<platform::Interpreter> appdomain;
// Only a failure sets these two.
inline bool Finish_Loading = false;
inline std::string Loading_Error;

} // namespace HotFixCore

// Loads the hot-fix, if the bundles have one: Lua source that only declares, and returns its types.
//
//     return {["Game.Score"] = {Bonus = function(runs) return runs * 2 end}}
//
// Nothing of it is loaded unless its Ed25519 signature fits BuildConfig::HotFixPublicKey. HotFixBindings.h lists what
// its functions may use, HotFixRuntimeIntercepter.h how the game calls them.
class HotFixManager : public Component {
public:
    // Text assets, in files that add ".bytes" to these names. The symbols may be missing: they are only the name of the
    // source file, for stack traces. The signature is its 64 bytes.
    static constexpr std::string_view DLL_FILENAME = "Vantor_HotFix_Project_Android.dll";
    static constexpr std::string_view PDB_FILENAME = "Vantor_HotFix_Project_Android.pdb";
    static constexpr std::string_view kSignatureName = "Vantor_HotFix_Project_Android.sig";

private:
    void OnStart() override { StartRoutine(LoadHotFix()); }
    Routine LoadHotFix();

    BOOST_DESCRIBE_CLASS(HotFixManager, (Component), (), (), ())
};
