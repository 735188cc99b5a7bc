#pragma once

#include "engine/base/Event.h"
#include "engine/data/Json.h"

#include <boost/describe/class.hpp>

#include <any>
#include <array>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Object;

// A call that is authored in a template: {"on": "#wheel", "op": "OnEmotoClicked", "arg": 2}.
struct Binding {
    // A component, or a scene object, of whose components the first that has the operation is called.
    Ref<Object> on;
    std::string op;
    // Absent, an integer or a text.
    Json arg;
    // A scene object as the argument, in place of `arg`.
    Ref<Object> object;

    // The object itself or that component of it; empty when none has the operation.
    static Ref<Object> ReceiverOf(Object& on, std::string_view op);

    // Behind the error border. Does nothing when the target is gone. Without an authored argument, an operation that
    // takes one gets the event's own.
    void Call(std::span<const std::any> eventArguments = {}) const;
};

BOOST_DESCRIBE_STRUCT(Binding, (), (on, op, arg, object))

// The event of a control: its authored bindings run first, then the listeners added by code. Clear drops only the
// listeners, and a copy of the control takes only the bindings. Each runs behind its own error border.
template<class... Args>
class ControlEvent : public Event<Args...> {
public:
    void operator()(Args... args) const
    {
        for (const Binding& binding : std::vector(bindings))
            binding.Call(std::array<std::any, sizeof...(Args)>{args...});
        this->CallGuarded(args...);
    }

    auto& StoredContainer() { return bindings; }

    std::vector<Binding> bindings;
};

} // namespace engine
