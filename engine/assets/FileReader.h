#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Json.h"

#include <deque>
#include <functional>
#include <string>
#include <vector>

namespace engine {

struct ReferenceType;

// Reads one scene, template or asset file. It makes all objects first; Finish then fills in their fields, which may
// refer to any of them. The JSON must live until then.
class FileReader {
public:
    // The place names the file in messages.
    explicit FileReader(std::string place);

    // A dormant tree. Throws when not even its root can be made.
    Ref<SceneObject> AddTree(const Json&);
    Ref<Asset> AddAsset(const Json&, const std::string& name);
    void Finish();

private:
    // The file itself, or one instance of a template in it: each has ids of its own.
    struct Scope {
        std::string place;
        const Scope* outer = nullptr;
        Json json;
        OrderedMap<std::string, Ref<Object>> ids;
    };

    struct Unfilled {
        Ref<Object> object;
        const Json* json;
        const Scope* scope;
    };

    Ref<SceneObject> AddObject(const Json&, Ref<SceneObject> parent, Scope&, bool needsRect = false);
    Scope& OpenInstance(const std::string& templateName, const Scope& outer);
    void Amend(SceneObject&, const Json&, Scope&);
    void AddComponents(SceneObject&, const Json& list, const Scope&);
    void AddChildren(SceneObject&, const Json& list, Scope&);

    static void Fill(const Unfilled&);
    static Ref<Object> FindInScope(const std::string& reference, const Scope&);
    static Tracked* Resolve(const std::string& reference, const ReferenceType&, const Scope&);
    // Logs what the step throws.
    static void Try(const Scope&, const Object& at, const std::function<void()>& step);

    std::deque<Scope> m_scopes;
    std::vector<Unfilled> m_unfilled;
    std::vector<Ref<Object>> m_made;
};

} // namespace engine
