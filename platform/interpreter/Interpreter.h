#pragma once

#include "engine/base/Error.h"
#include "engine/core/Object.h"
#include "engine/data/Json.h"
#include "engine/math/Quaternion.h"

#include <functional>
#include <optional>
#include <variant>

struct lua_State;

namespace platform {

// An error in interpreted code. Its message ends with that code's stack trace.
struct ScriptError : engine::Error {
    using Error::Error;
};

// A table or a function of an interpreter, which keeps it for as long as a copy of this exists.
class ScriptObject {
public:
    bool operator==(const ScriptObject& other) const { return m_address == other.m_address; }

private:
    friend class Interpreter;
    struct Anchor;

    std::shared_ptr<const Anchor> m_anchor;
    const void* m_address = nullptr;
};

// An empty reference arrives in interpreted code as nil.
using ScriptValue = std::variant<std::monostate, bool, int64_t, double, std::string, engine::Vector2, engine::Vector3,
                                 engine::Quaternion, engine::Ref<engine::Object>, ScriptObject>;
using ScriptValues = std::vector<ScriptValue>;

// Lua 5.4 without files, processes and the loading of further code. Whatever fails in it throws a ScriptError and
// leaves it usable.
class Interpreter {
public:
    // What it throws is an error of the interpreted caller.
    using Function = std::function<ScriptValue(const ScriptValues&)>;

    // A slip in a script must not freeze the game or eat the machine's memory. The instructions are those of one call.
    // They do not hold against a script that means harm: finalisers, error handlers and patterns run uncounted.
    static constexpr int kMostInstructions = 10'000'000;
    static constexpr size_t kMostBytes = 64 << 20;

    Interpreter();

    // Runs source text, never bytecode. It returns its types, a table of tables of functions by their full names.
    void Load(std::string_view code, const std::string& sourceName);
    std::optional<ScriptObject> FindType(const std::string& name);
    // Also one that is inherited through a metatable. A method's "self" counts as a parameter.
    std::optional<ScriptObject> FindMethod(const ScriptObject& type, const std::string& name, int parameterCount);
    // An empty table that has the type's members.
    ScriptObject CreateInstance(const ScriptObject& type);
    ScriptValue Invoke(const ScriptObject& function, const ScriptValues& arguments);
    void Set(const ScriptObject& table, const std::string& key, const ScriptValue&);

    ScriptObject MakeFunction(Function);
    void SetGlobal(const std::string& name, const ScriptValue&);
    // Vector2(x, y), Vector3(x, y, z) and Quaternion(x, y, z, w), with the engine's +, - and *.
    void BindValueTypes();
    // For the members of engine objects: one gets the object and the name, the other the new value too.
    void BindObjects(Function read, Function write);

    // Null is nil. A table with a first element is an array; any other is an object, its members sorted.
    ScriptValue FromJson(const engine::Json&);
    engine::Json ToJson(const ScriptValue&);
    std::string ToText(const ScriptValue&);
    // Of the interpreted call that is running.
    std::string StackTrace();

private:
    void Protected(const std::function<void(lua_State*)>&);
    static void Push(lua_State*, const ScriptValue&);
    static ScriptValue ValueAt(lua_State*, int index);
    static ScriptObject Keep(lua_State*, int index);
    static int CallFunction(lua_State*);

    std::shared_ptr<lua_State> m_state;
    std::optional<ScriptObject> m_types;
};

} // namespace platform
