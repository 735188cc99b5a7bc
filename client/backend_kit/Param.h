#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/JSONNode.h"
#include "engine/base/Ref.h"

#include <concepts>

struct QSDKParam;

namespace engine {
class Object;
enum class Dialect : uint8_t;
} // namespace engine

namespace QSDK {

enum class ParamType : int64_t { Undefined, Long, Double, String, JSONNode, QSDKObject };

// Something that lives in the kit, such as a rule module. It is only ever passed back, and never released.
struct QSDKObject {
    int64_t handle = 0;

    bool operator==(const QSDKObject&) const = default;
};

using ParamStore = QSDKParam;

// An argument or a result of a call into the kit or out of it.
class Param {
public:
    Param() = default;
    Param(const char* text);
    Param(std::string_view text);
    Param(std::string text);
    Param(std::optional<std::string> text);
    Param(JSONNode);
    Param(QSDKObject);

    // True is 1.
    template<std::integral T>
    Param(T value)
        : m_value(static_cast<int64_t>(value))
    {}

    template<std::floating_point T>
    Param(T value)
        : m_value(static_cast<double>(value))
    {}

    // Its instance id, or 0. The kit can call the object's named operations for as long as it lives.
    template<std::derived_from<Object> T>
    Param(const Ref<T>& object)
        : m_value(AddToObjectIndex(object.Get()))
    {}

    ParamType GetParamType() const { return static_cast<ParamType>(m_value.index()); }
    bool IsValid() const { return GetParamType() != ParamType::Undefined; }

    // A node is asked for its value. What has no such value reads as 0, false, "" or none.
    int64_t GetLong() const;
    int GetInt() const { return static_cast<int>(GetLong()); }
    bool GetBool() const { return GetLong() != 0; }
    double GetDouble() const;
    float GetFloat() const { return static_cast<float>(GetDouble()); }
    std::string GetString() const { return TryGetString().value_or(""); }
    std::optional<std::string> TryGetString() const;
    JSONNode GetJSONNode() const;
    QSDKObject GetQSDKObject() const;
    Ref<Object> GetEngineObject() const;

    // These throw unless it holds a node that converts.
    DateTime ToDateTime() const { return GetJSONNode().ToDateTime(); }
    TimeSpan ToTimeSpan() const { return GetJSONNode().ToTimeSpan(); }

    // As a member of a record it holds a node with the member's value.
    void FromJson(const Json&, Dialect);
    Json ToJson(Dialect) const;

    // Registers a text, which the kit then owns: the result has to be handed over.
    static ParamStore ParamToParamStore(const Param&);
    // Takes over the text or node that the kit sent: once for each value.
    static Param ParamStoreToParam(ParamStore);

    static void PruneObjectIndex();
    static void ClearObjectIndex();
    static size_t ObjectIndexSize();

private:
    static int64_t AddToObjectIndex(Object*);

    // In the order of ParamType.
    std::variant<std::monostate, int64_t, double, std::optional<std::string>, JSONNode, QSDKObject> m_value;
};

} // namespace QSDK

using QSDK::Param;
using QSDK::ParamType;
using QSDK::QSDKObject;
