#include "platform/interpreter/Interpreter.h"

#include "engine/base/Format.h"

// The library is built as C++: its errors are exceptions, so they run the destructors of the frames that they leave.
#ifdef LUA_NAMES_ARE_CPP
#include <lauxlib.h>
#include <lua.h>
#include <lualib.h>
#else
#include <lua.hpp>
#endif

#include <algorithm>
#include <cstdlib>

namespace platform {

using namespace engine;

struct ScriptObject::Anchor {
    ~Anchor()
    {
        if (const auto lua = state.lock())
            luaL_unref(lua.get(), LUA_REGISTRYINDEX, reference);
    }

    std::weak_ptr<lua_State> state;
    int reference = LUA_NOREF;
};

namespace {

// The names of metatables.
constexpr const char* kObject = "Object";
constexpr const char* kFunction = "Function";
constexpr const char* kSelf = "Interpreter";

constexpr int kDeepestJson = 64;
// A table that shares others is written out as often as it is reached.
constexpr int kMostJsonTables = 100'000;

const luaL_Reg kLibraries[] = {{LUA_GNAME, luaopen_base},
                               {LUA_TABLIBNAME, luaopen_table},
                               {LUA_STRLIBNAME, luaopen_string},
                               {LUA_MATHLIBNAME, luaopen_math},
                               {LUA_UTF8LIBNAME, luaopen_utf8}};

using Parts = std::array<float, 4>;
constexpr const char* kPartNames[] = {"x", "y", "z", "w"};

// Each is a table of its parts, with a metatable of its name.
struct ValueType {
    const char* name;
    int partCount;
    ScriptValue (*make)(const Parts&);
};

constexpr ValueType kVector2{"Vector2", 2, [](const Parts& p) -> ScriptValue { return Vector2{p[0], p[1]}; }};
constexpr ValueType kVector3{"Vector3", 3, [](const Parts& p) -> ScriptValue { return Vector3{p[0], p[1], p[2]}; }};
constexpr ValueType kQuaternion{"Quaternion", 4,
                                [](const Parts& p) -> ScriptValue { return Quaternion{p[0], p[1], p[2], p[3]}; }};
constexpr ValueType kValueTypes[] = {kVector2, kVector3, kQuaternion};

void PushParts(lua_State* lua, const ValueType& type, const Parts& parts)
{
    lua_createtable(lua, 0, type.partCount);
    for (int part = 0; part < type.partCount; ++part) {
        lua_pushnumber(lua, parts[part]);
        lua_setfield(lua, -2, kPartNames[part]);
    }
    luaL_setmetatable(lua, type.name);
}

std::optional<ScriptValue> ValueTypeAt(lua_State* lua, int index)
{
    for (const ValueType& type : kValueTypes) {
        if (!lua_getmetatable(lua, index))
            break;
        luaL_getmetatable(lua, type.name);
        const bool fits = lua_rawequal(lua, -1, -2);
        lua_pop(lua, 2);
        if (!fits)
            continue;

        Parts parts{};
        for (int part = 0; part < type.partCount; ++part) {
            lua_getfield(lua, index, kPartNames[part]);
            parts[part] = static_cast<float>(lua_tonumber(lua, -1));
            lua_pop(lua, 1);
        }
        return type.make(parts);
    }
    return std::nullopt;
}

float FloatOf(const ScriptValue& value)
{
    if (const auto* integer = std::get_if<int64_t>(&value))
        return static_cast<float>(*integer);
    if (const auto* number = std::get_if<double>(&value))
        return static_cast<float>(*number);
    throw ArgumentError("A number is expected");
}

template<class Operation>
ScriptValue OfTwoVectors(const ScriptValues& operands)
{
    const ScriptValue& left = operands.at(0);
    const ScriptValue& right = operands.at(1);
    if (left.index() != right.index() || std::holds_alternative<Quaternion>(left))
        throw ArgumentError("Two vectors of one kind are expected");
    if (const auto* flat = std::get_if<Vector2>(&left))
        return Operation()(*flat, std::get<Vector2>(right));
    return Operation()(std::get<Vector3>(left), std::get<Vector3>(right));
}

ScriptValue Multiply(const ScriptValues& operands)
{
    const ScriptValue& left = operands.at(0);
    const ScriptValue& right = operands.at(1);
    if (const auto* rotation = std::get_if<Quaternion>(&left)) {
        if (const auto* vector = std::get_if<Vector3>(&right))
            return *rotation * *vector;
        return *rotation * std::get<Quaternion>(right);
    }
    for (const auto& [vector, factor] : {std::pair(&left, &right), std::pair(&right, &left)}) {
        if (const auto* flat = std::get_if<Vector2>(vector))
            return *flat * FloatOf(*factor);
        if (const auto* spatial = std::get_if<Vector3>(vector))
            return *spatial * FloatOf(*factor);
    }
    throw ArgumentError("A rotation turns only what stands on its right");
}

template<class T>
void PushOwned(lua_State* lua, T value, const char* metatable)
{
    new (lua_newuserdatauv(lua, sizeof(T), 0)) T(std::move(value));
    if (luaL_newmetatable(lua, metatable)) {
        lua_pushcfunction(lua, [](lua_State* state) {
            // Emptied rather than destroyed: a script's own finaliser may still come to use it.
            *static_cast<T*>(lua_touserdata(state, 1)) = T();
            return 0;
        });
        lua_setfield(lua, -2, "__gc");
        // Hidden, so that no script hands the finaliser something else.
        lua_pushboolean(lua, false);
        lua_setfield(lua, -2, "__metatable");
    }
    lua_setmetatable(lua, -2);
}

std::string TextAt(lua_State* lua, int index)
{
    size_t size = 0;
    const char* text = luaL_tolstring(lua, index, &size);
    const std::string copy(text, size);
    lua_pop(lua, 1);
    return copy;
}

// The game's errors become the interpreter's, which otherwise would swallow them without their text.
template<class Work>
int AsScriptCall(lua_State* lua, const Work& work)
{
    try {
        return work();
    } catch (const std::exception& error) {
        lua_pushstring(lua, error.what());
    }
    return lua_error(lua);
}

int AddTrace(lua_State* lua)
{
    luaL_traceback(lua, lua, TextAt(lua, 1).c_str(), 1);
    return 1;
}

void* AllocateWithinLimit(void* total, void* block, size_t oldSize, size_t newSize)
{
    size_t& used = *static_cast<size_t*>(total);
    // Without a block the old size is a code for the kind of object.
    const size_t others = used - (block ? oldSize : 0);
    if (newSize == 0) {
        std::free(block);
        used = others;
        return nullptr;
    }
    void* moved = newSize <= Interpreter::kMostBytes - others ? std::realloc(block, newSize) : nullptr;
    if (moved)
        used = others + newSize;
    return moved;
}

std::shared_ptr<lua_State> NewState()
{
    const auto used = std::make_shared<size_t>();
    lua_State* lua = lua_newstate(AllocateWithinLimit, used.get());
    if (!lua)
        throw std::bad_alloc();
    return {lua, [used](lua_State* state) { lua_close(state); }};
}

void StopRunaway(lua_State* lua, lua_Debug*)
{
    // Every further instruction fails too, or a script that catches the error would go on.
    lua_sethook(lua, StopRunaway, LUA_MASKCOUNT, 1);
    luaL_error(lua, "The call has run for more than %d instructions", Interpreter::kMostInstructions);
}

void PushJson(lua_State* lua, const Json& json)
{
    luaL_checkstack(lua, 3, "JSON");
    switch (json.GetKind()) {
    case Json::Kind::Null:
        return lua_pushnil(lua);
    case Json::Kind::Bool:
        return lua_pushboolean(lua, json.AsBool());
    case Json::Kind::Integer:
        return lua_pushinteger(lua, json.AsInteger());
    case Json::Kind::Double:
        return lua_pushnumber(lua, json.AsNumber());
    case Json::Kind::Text:
        lua_pushlstring(lua, json.AsText().data(), json.AsText().size());
        return;
    case Json::Kind::Array:
        lua_newtable(lua);
        for (lua_Integer position = 0; const Json& item : json.Items()) {
            PushJson(lua, item);
            lua_rawseti(lua, -2, ++position);
        }
        return;
    case Json::Kind::Object:
        lua_newtable(lua);
        for (const auto& [key, member] : json.Members()) {
            PushJson(lua, member);
            lua_setfield(lua, -2, key.c_str());
        }
    }
}

Json PopJson(lua_State* lua, int& tableCount, int depth = 0);

Json TableAsJson(lua_State* lua, int& tableCount, int depth)
{
    if (depth > kDeepestJson)
        throw ArgumentError("A table that contains itself has no JSON form");
    if (++tableCount > kMostJsonTables)
        throw ArgumentError(Format("More than {0} tables are too many for JSON", kMostJsonTables));
    luaL_checkstack(lua, 3, "JSON");

    Json::Array items;
    for (lua_Unsigned position = 1; position <= lua_rawlen(lua, -1); ++position) {
        lua_rawgeti(lua, -1, position);
        items.push_back(PopJson(lua, tableCount, depth + 1));
    }
    if (!items.empty())
        return items;

    Json::Object members;
    for (lua_pushnil(lua); lua_next(lua, -2);) {
        if (lua_isfunction(lua, -1) || lua_isuserdata(lua, -1)) {
            lua_pop(lua, 1);
            continue;
        }
        Json member = PopJson(lua, tableCount, depth + 1);
        members.emplace_back(TextAt(lua, -1), std::move(member));
    }
    std::ranges::sort(members, {}, &Json::Member::first);
    return members;
}

Json PopJson(lua_State* lua, int& tableCount, int depth)
{
    Json json;
    if (lua_isboolean(lua, -1))
        json = lua_toboolean(lua, -1) != 0;
    else if (lua_isinteger(lua, -1))
        json = lua_tointeger(lua, -1);
    else if (lua_type(lua, -1) == LUA_TNUMBER)
        json = lua_tonumber(lua, -1);
    else if (lua_isstring(lua, -1))
        json = TextAt(lua, -1);
    else if (lua_istable(lua, -1))
        json = TableAsJson(lua, tableCount, depth);
    lua_pop(lua, 1);
    return json;
}

} // namespace

Interpreter::Interpreter()
    : m_state(NewState())
{
    Protected([this](lua_State* lua) {
        PushOwned(lua, std::weak_ptr(m_state), "State");
        lua_setfield(lua, LUA_REGISTRYINDEX, kSelf);
        for (const luaL_Reg& library : kLibraries)
            luaL_requiref(lua, library.name, library.func, true);
        for (const char* name : {"dofile", "loadfile", "load", "print", "warn"}) {
            lua_pushnil(lua);
            lua_setglobal(lua, name);
        }
        // The first one makes their metatable, and hides it.
        PushOwned(lua, Ref<Object>(), kObject);
        for (const ValueType& type : kValueTypes)
            luaL_newmetatable(lua, type.name);
    });
}

void Interpreter::Load(std::string_view code, const std::string& sourceName)
{
    Protected([&](lua_State* lua) {
        if (luaL_loadbufferx(lua, code.data(), code.size(), ("@" + sourceName).c_str(), "t") != LUA_OK)
            lua_error(lua);
        lua_call(lua, 0, 1);
        if (!lua_istable(lua, -1))
            throw FormatError(sourceName + " does not return a table of types");
        m_types = Keep(lua, -1);
    });
}

std::optional<ScriptObject> Interpreter::FindType(const std::string& name)
{
    std::optional<ScriptObject> type;
    if (m_types)
        Protected([&](lua_State* lua) {
            Push(lua, *m_types);
            if (lua_getfield(lua, -1, name.c_str()) == LUA_TTABLE)
                type = Keep(lua, -1);
        });
    return type;
}

std::optional<ScriptObject> Interpreter::FindMethod(const ScriptObject& type, const std::string& name,
                                                    int parameterCount)
{
    std::optional<ScriptObject> method;
    Protected([&](lua_State* lua) {
        Push(lua, type);
        if (lua_getfield(lua, -1, name.c_str()) != LUA_TFUNCTION)
            return;
        const ScriptObject function = Keep(lua, -1);
        lua_Debug about{};
        lua_getinfo(lua, ">u", &about);
        if (about.nparams == parameterCount || (about.isvararg && about.nparams < parameterCount))
            method = function;
    });
    return method;
}

ScriptObject Interpreter::CreateInstance(const ScriptObject& type)
{
    ScriptObject instance;
    Protected([&](lua_State* lua) {
        lua_newtable(lua);
        lua_newtable(lua);
        Push(lua, type);
        lua_setfield(lua, -2, "__index");
        lua_setmetatable(lua, -2);
        instance = Keep(lua, -1);
    });
    return instance;
}

ScriptValue Interpreter::Invoke(const ScriptObject& function, const ScriptValues& arguments)
{
    ScriptValue result;
    Protected([&](lua_State* lua) {
        Push(lua, function);
        for (const ScriptValue& argument : arguments)
            Push(lua, argument);
        lua_call(lua, static_cast<int>(arguments.size()), 1);
        result = ValueAt(lua, -1);
    });
    return result;
}

void Interpreter::Set(const ScriptObject& table, const std::string& key, const ScriptValue& value)
{
    Protected([&](lua_State* lua) {
        Push(lua, table);
        Push(lua, value);
        lua_setfield(lua, -2, key.c_str());
    });
}

ScriptObject Interpreter::MakeFunction(Function function)
{
    ScriptObject closure;
    Protected([&](lua_State* lua) {
        PushOwned(lua, std::move(function), kFunction);
        lua_pushcclosure(lua, CallFunction, 1);
        closure = Keep(lua, -1);
    });
    return closure;
}

void Interpreter::SetGlobal(const std::string& name, const ScriptValue& value)
{
    Protected([&](lua_State* lua) {
        Push(lua, value);
        lua_setglobal(lua, name.c_str());
    });
}

void Interpreter::BindValueTypes()
{
    Protected([this](lua_State* lua) {
        for (const ValueType& type : kValueTypes) {
            SetGlobal(type.name, MakeFunction([&type](const ScriptValues& given) {
                          Parts parts{};
                          for (int part = 0; part < type.partCount; ++part)
                              parts[part] = FloatOf(part < std::ssize(given) ? given[part] : ScriptValue());
                          return type.make(parts);
                      }));
            luaL_getmetatable(lua, type.name);
            const ScriptObject metatable = Keep(lua, -1);
            Set(metatable, "__add", MakeFunction(OfTwoVectors<std::plus<>>));
            Set(metatable, "__sub", MakeFunction(OfTwoVectors<std::minus<>>));
            Set(metatable, "__mul", MakeFunction(Multiply));
        }
    });
}

void Interpreter::BindObjects(Function read, Function write)
{
    Protected([&](lua_State* lua) {
        luaL_getmetatable(lua, kObject);
        const ScriptObject metatable = Keep(lua, -1);
        Set(metatable, "__index", MakeFunction(read));
        Set(metatable, "__newindex", MakeFunction(write));
        Set(metatable, "__eq", MakeFunction([](const ScriptValues& pair) { return pair.at(0) == pair.at(1); }));
    });
}

ScriptValue Interpreter::FromJson(const Json& json)
{
    ScriptValue value;
    Protected([&](lua_State* lua) {
        PushJson(lua, json);
        value = ValueAt(lua, -1);
    });
    return value;
}

Json Interpreter::ToJson(const ScriptValue& value)
{
    Json json;
    int tableCount = 0;
    Protected([&](lua_State* lua) {
        Push(lua, value);
        json = PopJson(lua, tableCount);
    });
    return json;
}

std::string Interpreter::ToText(const ScriptValue& value)
{
    std::string text;
    Protected([&](lua_State* lua) {
        Push(lua, value);
        text = TextAt(lua, -1);
    });
    return text;
}

std::string Interpreter::StackTrace()
{
    std::string trace;
    Protected([&](lua_State* lua) {
        // Without this call and the function that the script has called.
        luaL_traceback(lua, lua, nullptr, 2);
        trace = TextAt(lua, -1);
    });
    return trace;
}

// Outside such a call an error of the interpreter would end the process. What the work leaves on the stack is dropped.
void Interpreter::Protected(const std::function<void(lua_State*)>& work)
{
    lua_State* lua = m_state.get();
    if (!lua_checkstack(lua, 3))
        throw ScriptError("The interpreter's stack is full");

    // What the game does on a script's behalf counts towards that script's call.
    if (lua_Debug running; !lua_getstack(lua, 0, &running))
        lua_sethook(lua, StopRunaway, LUA_MASKCOUNT, kMostInstructions);

    const int base = lua_gettop(lua);
    lua_pushcfunction(lua, AddTrace);
    lua_pushcfunction(lua, [](lua_State* state) {
        const auto& run = *static_cast<const std::function<void(lua_State*)>*>(lua_touserdata(state, 1));
        return AsScriptCall(state, [&] { return run(state), 0; });
    });
    lua_pushlightuserdata(lua, const_cast<void*>(static_cast<const void*>(&work)));
    const int status = lua_pcall(lua, 1, 0, base + 1);
    const bool hasFailed = status != LUA_OK;
    const std::string message = hasFailed && lua_isstring(lua, -1) ? lua_tostring(lua, -1) : "";
    lua_settop(lua, base);
    // The libraries' buffers do not collect before they give up, so the next call would fail too.
    if (status == LUA_ERRMEM)
        lua_gc(lua, LUA_GCCOLLECT);
    if (hasFailed)
        throw ScriptError(message);
}

void Interpreter::Push(lua_State* lua, const ScriptValue& value)
{
    luaL_checkstack(lua, 3, "arguments");
    if (const auto* flag = std::get_if<bool>(&value))
        lua_pushboolean(lua, *flag);
    else if (const auto* integer = std::get_if<int64_t>(&value))
        lua_pushinteger(lua, *integer);
    else if (const auto* number = std::get_if<double>(&value))
        lua_pushnumber(lua, *number);
    else if (const auto* text = std::get_if<std::string>(&value))
        lua_pushlstring(lua, text->data(), text->size());
    else if (const auto* flat = std::get_if<Vector2>(&value))
        PushParts(lua, kVector2, {flat->x, flat->y});
    else if (const auto* vector = std::get_if<Vector3>(&value))
        PushParts(lua, kVector3, {vector->x, vector->y, vector->z});
    else if (const auto* rotation = std::get_if<Quaternion>(&value))
        PushParts(lua, kQuaternion, {rotation->x, rotation->y, rotation->z, rotation->w});
    else if (const auto* object = std::get_if<Ref<Object>>(&value); object && *object)
        PushOwned(lua, *object, kObject);
    else if (const auto* kept = std::get_if<ScriptObject>(&value); kept && kept->m_anchor)
        lua_rawgeti(lua, LUA_REGISTRYINDEX, kept->m_anchor->reference);
    else
        lua_pushnil(lua);
}

ScriptValue Interpreter::ValueAt(lua_State* lua, int index)
{
    switch (lua_type(lua, index)) {
    case LUA_TNIL:
        return {};
    case LUA_TBOOLEAN:
        return lua_toboolean(lua, index) != 0;
    case LUA_TNUMBER:
        if (lua_isinteger(lua, index))
            return static_cast<int64_t>(lua_tointeger(lua, index));
        return lua_tonumber(lua, index);
    case LUA_TSTRING:
        return TextAt(lua, index);
    case LUA_TUSERDATA:
        return *static_cast<Ref<Object>*>(luaL_checkudata(lua, index, kObject));
    default:
        if (const std::optional<ScriptValue> value = ValueTypeAt(lua, lua_absindex(lua, index)))
            return *value;
        return Keep(lua, index);
    }
}

ScriptObject Interpreter::Keep(lua_State* lua, int index)
{
    ScriptObject object;
    object.m_address = lua_topointer(lua, index);
    const auto anchor = std::make_shared<ScriptObject::Anchor>();
    lua_pushvalue(lua, index);
    anchor->reference = luaL_ref(lua, LUA_REGISTRYINDEX);

    lua_getfield(lua, LUA_REGISTRYINDEX, kSelf);
    anchor->state = *static_cast<std::weak_ptr<lua_State>*>(lua_touserdata(lua, -1));
    lua_pop(lua, 1);
    object.m_anchor = anchor;
    return object;
}

int Interpreter::CallFunction(lua_State* lua)
{
    return AsScriptCall(lua, [lua] {
        ScriptValues arguments;
        for (int index = 1; index <= lua_gettop(lua); ++index)
            arguments.push_back(ValueAt(lua, index));
        Push(lua, (*static_cast<Function*>(lua_touserdata(lua, lua_upvalueindex(1))))(arguments));
        return 1;
    });
}

} // namespace platform
