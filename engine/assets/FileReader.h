#pragma once

#include "engine/assets/RectForm.h"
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

    // A dormant tree, whose root has that name unless it gives one. Throws when not even the root can be made.
    Ref<SceneObject> AddTree(const Json&, const std::string& name = {});
    Ref<Asset> AddAsset(const Json&, const std::string& name);
    void Finish();

private:
    // The file itself, or one instance of a template in it: each has ids of its own.
    struct Scope {
        std::string place;
        const Scope* outer = nullptr;
        OrderedMap<std::string, Ref<Object>> ids;
    };

    // What is known of an object while its template, its looks and its own keys are laid over each other.
    struct Draft {
        RectForm rect;
        // The templates that it is an instance of, innermost first.
        std::vector<const Scope*> instances;
    };

    struct Unfilled {
        Ref<Object> object;
        const Json* json;
        const Scope* scope;
        // A template or a look has brought the component already.
        bool amends = false;
    };

    Ref<SceneObject> AddObject(const Json&, Ref<SceneObject> parent, Scope&, const std::string& name,
                               std::optional<bool> hasRect = {});
    Ref<SceneObject> AddInstance(const std::string& templateName, Ref<SceneObject> parent, const Scope& outer,
                                 std::optional<bool> hasRect);
    void Amend(SceneObject&, const Json&, Scope&);
    void ReadKey(SceneObject&, const std::string& key, const Json& value, Scope&);
    void Place(SceneObject&, const std::string& key, const Json& value);
    void AddComponents(SceneObject&, const std::string& className, const Json&, const Scope&);
    void ReplaceBase(SceneObject&, Component& heir);
    void AddChildren(SceneObject&, const Json& list, Scope&);

    void Fill(const Unfilled&);
    Tracked* Resolve(const std::string& reference, const ReferenceType&, const Unfilled&);
    Ref<Object> FindInScope(const std::string& reference, const Unfilled&);
    Ref<SceneObject> FindBelow(Ref<SceneObject>, std::string_view path);
    // Logs what the step throws.
    template<class Step>
    static void Try(const Scope&, const Object& at, const Step& step);

    std::deque<Scope> m_scopes;
    // By instance id.
    OrderedMap<int32_t, Draft> m_drafts;
    std::vector<Unfilled> m_unfilled;
    std::vector<Ref<Object>> m_made;
};

} // namespace engine
