#pragma once

#include "client/Prelude.h"
#include "client/common/PooledObject.h"
#include "engine/base/DateTime.h"

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Json;
struct Type;
template<class T>
const Type& TypeOf();

} // namespace engine

namespace QSDK {

// A handle on one value of a JSON document that the kit holds. Copies share the kit's id, and the last one gives it
// back, on whatever thread it ends. Reading is for the main thread.
//
// What is missing is no error: it reads as 0, false, no text and no children, and IsValid tells it from a JSON null.
class JSONNode {
public:
    using PathItem = std::variant<int, std::string_view>;

    // None, which reads like a missing node.
    JSONNode() = default;
    // Owns the id from here on.
    explicit JSONNode(int64_t id);

    // The player's document is ("Team", Plugin::GetTeamId()).
    static JSONNode GetJSONDocRoot(const std::string& type, const std::string& id);
    static bool IsJSONDocRootLoaded(const std::string& type, const std::string& id);
    static JSONNode GetJSONTuningRoot(const std::string& key);
    // None when the kit refuses the text.
    static JSONNode ParseJSON(std::string_view text);

    // False for none only. The handle of a missing child is not none.
    explicit operator bool() const { return static_cast<bool>(m_id); }
    // -1 for none, and once the session that handed the node out has ended.
    int64_t GetId() const;

    JSONNode Get(std::string_view key) const;
    JSONNode Get(int64_t index) const;
    JSONNode operator[](std::string_view key) const { return Get(key); }
    JSONNode operator[](int64_t index) const { return Get(index); }

    // Get("Decks", 0, 3), with no handles for the steps between.
    template<class... More>
    JSONNode Get(PathItem first, PathItem second, const More&... more) const
    {
        return GetByPath({first, second, more...});
    }

    bool HasKey(std::string_view key) const;
    // Whether a list holds that text, or an object that key.
    bool ItemIn(std::string_view key) const;
    int64_t GetChildCount() const;
    std::vector<std::string> GetKeys() const;

    bool IsValid() const;
    bool IsNull() const;
    bool IsBool() const;
    bool IsNumber() const;
    bool IsLong() const;
    bool IsDouble() const;
    bool IsString() const;
    bool IsArray() const;
    bool IsObject() const;

    // These make the best of a node of another kind.
    bool GetBool() const;
    int64_t GetLong() const;
    int GetInt() const { return static_cast<int>(GetLong()); }
    double GetDouble() const;
    float GetFloat() const { return static_cast<float>(GetDouble()); }
    std::string GetString() const { return TryGetString().value_or(""); }
    // None unless it is a text.
    std::optional<std::string> TryGetString() const;

    // These throw a QSDKException for a node of another kind, and 1 is not of the kind of 1.0.
    bool ToBool() const;
    int64_t ToLong() const;
    int ToInt() const;
    double ToDouble() const;
    float ToFloat() const;
    // From unix seconds or from a text.
    DateTime ToDateTime() const;
    // From whole seconds or from a text.
    TimeSpan ToTimeSpan() const;

    // A copy of the whole value. Throws a QSDKException unless the node is valid.
    Json ToJson() const;
    std::string WriteJson(bool formatted = false) const;

    // For described records, in the engine's dialect. The caller includes engine/data/TypeOf.h.
    template<class Record>
    static JSONNode FromObject(const Record& record)
    {
        return FromValue(TypeOf<Record>(), &record);
    }

    template<class Record>
    Record ToObject() const
    {
        Record record{};
        ReadInto(TypeOf<Record>(), &record);
        return record;
    }

    // Gives back the ids whose handles are gone. The kit front does so once a frame.
    static void ReleaseUnusedReferences();

    // How many spare handles are kept.
    static inline std::atomic<int> MaxJSONNodePoolSize = 1000;

private:
    struct SharedId final : Vantor::PooledObject<SharedId> {
        int MaxPoolSize() const override { return MaxJSONNodePoolSize; }
        void OnReclaimed() noexcept override;

        int64_t value = -1;
        int session = 0;
    };

    static JSONNode FromValue(const Type&, const void* value);
    void ReadInto(const Type&, void* value) const;
    JSONNode GetByPath(std::initializer_list<PathItem>) const;

    SharedId::Pointer m_id;
};

} // namespace QSDK

using QSDK::JSONNode;
