#pragma once

#include "client/cheats/Cheat.h"
#include "client/cheats/DebugButtonFunctions.h"
#include "client/ui/framework/MenuManager.h"
#include "engine/core/RegisterClass.h"

// For the source files of the game's pages. Nothing else names a page but its asset, in content/resources/cheats/pages.
namespace Vantor::ScorcherCheats {

using namespace DebugButtonFunctions;

class CheatBase : public Cheat {
protected:
    // Does what the debug screen's button of that name does.
    static CheatEntry Shared(std::string name, CommonAttributes attributes = {})
    {
        return {name, ActionOf(name), std::move(attributes)};
    }

    // For an entry that opens a screen, which a match has no stack for.
    static CommonAttributes InMenus(CommonAttributes attributes = {})
    {
        attributes.Enabled = MenuManager::s_InstanceExists();
        return attributes;
    }

    // A field that keeps what was last typed into it, and acts on that each time.
    template<class T>
    static CheatValue<T> Typed(T& field, Callback<std::type_identity_t<const T&>> act = {})
    {
        const auto write = [&field, act](const T& value) {
            field = value;
            act(value);
        };
        return {[&field] { return field; }, write};
    }

private:
    BOOST_DESCRIBE_CLASS(CheatBase, (Cheat), (), (), ())
};

} // namespace Vantor::ScorcherCheats
