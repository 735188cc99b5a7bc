/*
 * Builds object trees and assets from JSON in two phases. The Add methods make objects and
 * components, record ids and queue each piece of field JSON in m_unfilled; Finish then fills the
 * fields, connects calls and calls OnLoaded. References may therefore point to things further down
 * in the file. Each template instance gets a scope with its own ids, linked to the scope around
 * it, and m_drafts keeps what later steps need to know about an object. Faults inside Try are
 * logged and the rest goes on. The queue holds pointers, so JSON and scopes must stay in place
 * until Finish is done.
 */
#include "engine/assets/FileReader.h"

#include "engine/assets/AssetFormat.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/FieldForm.h"
#include "engine/assets/ObjectForm.h"
#include "engine/assets/Templates.h"
#include "engine/assets/Theme.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"
#include "engine/core/Class.h"
#include "engine/core/Engine.h"
#include "engine/core/RectTransform.h"

#include <algorithm>

namespace engine {

namespace {

// Refuses classes without a create function and those of the other family, which the static_cast
// below relies on. The two transforms are refused because CreateDormant already gives each object
// one of them.
template<class Family>
std::unique_ptr<Family> Make(const Class& named)
{
    constexpr auto kFamily = std::same_as<Family, Asset> ? Class::Family::Asset : Class::Family::Component;
    if (!named.create || named.family != kFamily || *named.type == typeid(Transform) ||
        *named.type == typeid(RectTransform))
        throw FormatError("A " + named.name + " cannot be made here.");
    return std::unique_ptr<Family>(static_cast<Family*>(named.create().release()));
}

// Like Ref::As, but cheaper.
Ref<Component> AsComponent(const Ref<Object>& object)
{
    const bool isComponent = object && Class::Of(*object).family == Class::Family::Component;
    return isComponent ? static_cast<Component*>(object.Get()) : nullptr;
}

// In the order written, which matters because Amend applies them in turn and later looks override
// earlier ones.
std::vector<const Json*> LooksOf(const Json& object)
{
    std::vector<const Json*> looks;
    if (const Json* names = object.Find("look"))
        for (const std::string& name : Split(names->AsText(), " "))
            looks.push_back(&Theme::Look(name));
    return looks;
}

// True for a rectangle key, for a component class that needs a rectangle, or for a look that has
// either, also through looks of its own. AddObject has to know this before it creates the object,
// as the transform is chosen there.
bool AsksForRect(const Json& object)
{
    const auto needsRect = [](const Json::Member& member) {
        const Class* named = Class::Find(member.first);
        return named && named->needsRect;
    };
    return RectForm::IsIn(object) || std::ranges::any_of(object.Members(), needsRect) ||
           std::ranges::any_of(LooksOf(object), [](const Json* look) { return AsksForRect(*look); });
}

std::string IdOf(const Json& object)
{
    const Json* id = object.Find("id");
    return id && id->IsText() ? id->AsText() : "";
}

std::string PlaceInFile(const Object& object)
{
    if (const auto* component = dynamic_cast<const Component*>(&object))
        return component->Owner()->Path() + ": " + object.ClassName();
    const auto* node = dynamic_cast<const SceneObject*>(&object);
    return node ? node->Path() : object.Name();
}

// "Sprite:coin" for "coin" in a field that takes a sprite.
std::string WithClass(const std::string& reference, const ReferenceType& wanted)
{
    // A colon means that the class is given. A target that Class::Find does not know is taken for
    // a SceneObject.
    if (reference.find(':') != reference.npos)
        return reference;
    const Class* target = Class::Find(*wanted.target);
    return (target ? target->name : "SceneObject") + ":" + reference;
}

void LoadTemplate(const AssetFile& file)
{
    // The reader keeps pointers into this JSON, so it has to live until Finish returns.
    const Json json = Json::ParseAuthored(AsText(file.bytes));
    FileReader reader(file.place);
    file.contents.push_back(reader.AddTree(json, file.name));
    reader.Finish();
}

const AssetFormat kTemplateFormat{Templates::kExtension, &LoadTemplate};
// The bundle loader derives a file's extension from the class that it is asked for. The form is the same for all.
const AssetFormat kAssetFormats[] = {{".asset", &LoadAuthoredAssets},
                                     {".mat", &LoadAuthoredAssets},
                                     {".fbx", &LoadAuthoredAssets},
                                     {".spriteatlas", &LoadAuthoredAssets}};

} // namespace

void LoadAuthoredAssets(const AssetFile& file)
{
    const Json json = Json::ParseAuthored(AsText(file.bytes));
    FileReader reader(file.place);
    // An array holds pairs of name and asset, as in [["a", {...}], ["b", {...}]]. All are added
    // before Finish, so "a" can refer to "#b". A single asset takes the file's name.
    if (json.IsArray()) {
        for (const Json& pair : json.Items())
            file.contents.push_back(reader.AddAsset(pair.At(1), pair.At(0).AsText()));
    } else {
        file.contents.push_back(reader.AddAsset(json, file.name));
    }
    reader.Finish();
}

Ref<SceneObject> Templates::Parse(std::string_view text)
{
    const Json json = Json::ParseAuthored(text);
    FileReader reader("template text");
    const Ref<SceneObject> root = reader.AddTree(json);
    reader.Finish();
    Service<AssetLibrary>().TrackTemplate(root);
    return root;
}

// Confines a fault to one step: it is logged with the file and the object, and the caller goes on
// with its next key, child or component. Faults outside any Try end the whole load.
template<class Step>
void FileReader::Try(const Scope& scope, const Object& at, const Step& step)
{
    try {
        step();
    } catch (const std::exception& error) {
        Log::Error(scope.place + ": " + PlaceInFile(at) + ": " + error.what(), &at);
    }
}

FileReader::FileReader(std::string place)
{
    // The front scope is the file's own. It has no outer scope, so the search for recursion in
    // AddInstance ends there.
    m_scopes.push_back({.place = std::move(place)});
}

Ref<SceneObject> FileReader::AddTree(const Json& json, const std::string& name)
{
    return AddObject(json, nullptr, m_scopes.front(), name.empty() ? IdOf(json) : name);
}

Ref<Asset> FileReader::AddAsset(const Json& json, const std::string& name)
{
    std::unique_ptr<Asset> made = Make<Asset>(Class::Named(json.At("class").AsText()));
    const Ref<Asset> asset = made.get();
    // The unique_ptr owns the asset until Keep takes it, so an exception from Add destroys it.
    m_scopes.front().ids.Add(name, asset);
    Asset::Keep(std::move(made));
    asset->SetName(name);
    m_made.push_back(asset);
    m_unfilled.push_back({asset, &json, &m_scopes.front()});
    return asset;
}

// Makes the object, or an instance if there is a "template", and then applies this JSON on top.
// The keys of an instance thus override those of its template. An empty name leaves an instance
// with the name that its template gave it.
Ref<SceneObject> FileReader::AddObject(const Json& json, Ref<SceneObject> parent, Scope& scope, const std::string& name,
                                       std::optional<bool> hasRect)
{
    // A need for a rectangle outweighs what the caller passed. Otherwise the caller's choice
    // stands, so an instance decides before its template's "at" does. An "at" that asks for no
    // rectangle, which Place accepts as null, makes a plain object even below a rectangle. With no
    // choice at all, the parent decides.
    if (AsksForRect(json))
        hasRect = true;
    else if (!hasRect && json.Find("at"))
        hasRect = false;

    Ref<SceneObject> object;
    if (const Json* templateName = json.Find("template")) {
        object = AddInstance(templateName->AsText(), parent, scope, hasRect);
    } else {
        const bool isRect = hasRect.value_or(parent && parent->GetRectTransform());
        object = SceneObject::CreateDormant("", isRect ? TransformKind::Rect : TransformKind::Plain);
        if (parent)
            object->SetParent(parent, Placement::KeepLocal);
    }
    if (!name.empty())
        object->SetName(name);
    Amend(*object, json, scope);
    return object;
}

Ref<SceneObject> FileReader::AddInstance(const std::string& templateName, Ref<SceneObject> parent, const Scope& outer,
                                         std::optional<bool> hasRect)
{
    const auto [place, json] = Service<AssetLibrary>().ReadTemplate(templateName);
    // Only the chain of enclosing scopes is searched, so a template may occur many times side by
    // side but not within itself.
    for (const Scope* scope = &outer; scope; scope = scope->outer)
        if (scope->place == place)
            throw FormatError("The template \"" + templateName + "\" contains itself.");
    Scope& scope = m_scopes.emplace_back(Scope{place, &outer});
    const Ref<SceneObject> object = AddObject(*json, parent, scope, FileIndex::NameOf(place), hasRect);
    // Added after AddObject returns, so inner templates come first. If A's root is an instance of
    // B, the list is B, A. Fill and FindBelow depend on this order.
    m_drafts.FindOrAdd(object->InstanceId()).instances.push_back(&scope);
    return object;
}

// Applies looks before the object's own keys, so that the latter win. Each key has its own Try,
// and one that fails does not stop those after it.
void FileReader::Amend(SceneObject& object, const Json& json, Scope& scope)
{
    for (const Json* look : LooksOf(json))
        Amend(object, *look, scope);
    // First, so that every later message has the object's name.
    Try(scope, object, [&] { ObjectForm::Read(json, object); });
    for (const auto& [key, value] : json.Members())
        if (key != "template" && key != "look" && !ObjectForm::HasKey(key))
            Try(scope, object, [&] { ReadKey(object, key, value, scope); });
}

void FileReader::ReadKey(SceneObject& object, const std::string& key, const Json& value, Scope& scope)
{
    if (key == "id") {
        // FindInScope splits references at these characters, so such an id could not be found
        // again.
        if (value.AsText().find_first_of("/:") != std::string::npos)
            throw FormatError("The id \"" + value.AsText() + "\" has a slash or a colon.");
        scope.ids.Add(value.AsText(), &object);
    } else if (key == "children") {
        AddChildren(object, value, scope);
    } else if (RectForm::HasKey(key)) {
        Place(object, key, value);
    } else if (key.starts_with('#')) {
        // Looks for the part below this object, not among the ids of the file. The changes are
        // read in the scope of the amending file, so their references use its ids.
        const Ref<SceneObject> part = FindBelow(&object, key.substr(1));
        if (!part)
            throw FormatError("There is no \"" + key + "\" to amend.");
        if (value.Find("template"))
            throw FormatError("\"" + key + "\" cannot take another template.");
        Amend(*part, value, scope);
    } else {
        AddComponents(object, key, value, scope);
    }
}

void FileReader::Place(SceneObject& object, const std::string& key, const Json& value)
{
    const Ref<RectTransform> rect = object.GetRectTransform();
    // Comes before the check for a rectangle, because a plain object may have "at": null.
    if (key == "at" && value.IsNull())
        return;
    if (!rect)
        throw FormatError("\"" + key + "\" needs a rectangle.");

    // The form is kept for each object and gathers keys from template, looks and instance. A
    // template's "at" thus still counts when the instance gives another rectangle key, since the
    // values are worked out anew from all of them.
    RectForm& form = m_drafts.FindOrAdd(object.InstanceId()).rect;
    try {
        form.Read(key, value);
    } catch (const FormatError& error) {
        throw FormatError(key + ": " + error.what());
    }
    rect->SetValues(form.Values());
}

void FileReader::AddComponents(SceneObject& object, const std::string& className, const Json& json, const Scope& scope)
{
    const Class* named = Class::Find(className);
    if (!named)
        throw FormatError("\"" + className + "\" is neither a key of an object nor a class.");

    // Components that a template or look has put here already, including those of derived classes.
    // The first in the list is the transform and is left out.
    std::vector<Component*> inherited;
    std::ranges::copy_if(object.ComponentList().subspan(1), std::back_inserter(inherited),
                         [&](const Component* old) { return named->isInstance && named->isInstance(*old); });

    const std::span<const Json> entries = json.IsArray() ? std::span(json.Items()) : std::span(&json, 1);
    // Entries are matched by position: with two components there and three entries, the first two
    // are amended and the third is made. A value that is no array counts as one entry.
    for (size_t i = 0; i < entries.size(); ++i) {
        Ref<Component> component = i < inherited.size() ? inherited[i] : nullptr;
        if (!component) {
            std::unique_ptr<Component> made = Make<Component>(*named);
            component = made.get();
            object.Attach(std::move(made));
            // Has to run before the heir's own entry is queued, so that the base's fields are
            // filled first and the heir's override them.
            ReplaceBase(object, *component);
            m_made.push_back(component);
        }
        m_unfilled.push_back({component, &entries[i], &scope, i < inherited.size()});
        // Set at once and after ReplaceBase, so it outweighs the state taken over from the base.
        if (const Json* enabled = entries[i].Find("enabled"))
            component->SetEnabled(enabled->AsBool());
    }
}

// No field is read before Finish, so the heir only has to take over the base's turns there.
void FileReader::ReplaceBase(SceneObject& object, Component& heir)
{
    // Takes the first component whose class the heir derives from. The return right after
    // DestroyNow matters, as the list being walked has changed. The base's entry in m_made stays
    // and is passed over by the checks in Finish.
    for (Component* base : object.ComponentList().subspan(1)) {
        if (typeid(*base) == typeid(heir) || !Class::Of(*base).isInstance(heir))
            continue;
        for (Unfilled& unfilled : m_unfilled)
            if (unfilled.object == base)
                unfilled.object = &heir;
        heir.SetEnabled(base->IsEnabled());
        return base->DestroyNow();
    }
}

void FileReader::AddChildren(SceneObject& object, const Json& list, Scope& scope)
{
    // Copied before any child is added, so only names from the template clash; new children may
    // share one.
    const std::vector<Ref<SceneObject>> inherited = object.Children();
    for (const Json& json : list.Items()) {
        Try(scope, object, [&] {
            // The name is known only once the child is made, since its template can supply it.
            const std::string name = AddObject(json, &object, scope, IdOf(json))->Name();
            if (!name.empty() && std::ranges::count(inherited, name, [](auto child) { return child->Name(); }) > 0)
                throw FormatError("The template has a child \"" + name + "\" already: \"#" + name + "\" amends it.");
        });
    }
}

// Call it once, after all Add calls. The queue runs in order, so template fields are set before
// the instance's fields override them. Calls are connected when every list has its final content,
// and OnLoaded comes last so that it finds all references set. An object destroyed since it was
// made is skipped in the last two passes.
void FileReader::Finish()
{
    for (const Unfilled& unfilled : m_unfilled)
        Try(*unfilled.scope, *unfilled.object, [&] { Fill(unfilled); });
    for (const Ref<Object>& object : m_made)
        if (const Ref<Component> component = AsComponent(object))
            Try(m_scopes.front(), *component, [&] { FieldForm::ConnectCalls(*component); });
    for (const Ref<Object>& object : m_made)
        if (object)
            Try(m_scopes.front(), *object, [&] { object->OnLoaded(); });
}

void FileReader::Fill(const Unfilled& unfilled)
{
    const auto resolve = [&](const std::string& reference, const ReferenceType& wanted) {
        return Resolve(reference, wanted, unfilled);
    };
    FieldForm::Read(*unfilled.json, *unfilled.object, resolve);
    const Ref<Component> component = AsComponent(unfilled.object);
    if (!component)
        return;

    // The ids of its own file come first, and then those of the templates that its object is an instance of.
    std::vector scopes{unfilled.scope};
    // The list runs from inner to outer, so the part before this entry's own scope is taken
    // backwards. With instances C, B, A and an entry from A, the scopes are A, B, C. An entry from
    // the file around them is not in the list and gets all three after its own. An entry that
    // amends uses its own scope alone, because the template's entry for that component has
    // searched the others.
    if (const Draft* draft = m_drafts.Find(component->Owner()->InstanceId()); draft && !unfilled.amends)
        std::reverse_copy(draft->instances.begin(), std::ranges::find(draft->instances, unfilled.scope),
                          std::back_inserter(scopes));
    for (const Scope* scope : scopes) {
        const auto objectById = [&](std::string_view id) { return scope->ids.ValueOr(id, nullptr).As<SceneObject>(); };
        const auto resolveThere = [&](const std::string& reference, const ReferenceType& wanted) {
            // Resolves in the scope where the id was found, as the same id may mean another object
            // in the entry's own file.
            return Resolve(reference, wanted, {component, unfilled.json, scope});
        };
        FieldForm::BindByName(*unfilled.json, *component, objectById, resolveThere);
    }
}

// A reference with "#" is looked up in the file, any other in the asset library. The target has to
// fit the field's type; if a component does not but its object does, the object is taken.
Tracked* FileReader::Resolve(const std::string& reference, const ReferenceType& wanted, const Unfilled& from)
{
    const Ref<Object> named = reference.starts_with('#')
                                  ? FindInScope(reference, from)
                                  : Service<AssetLibrary>().Resolve(WithClass(reference, wanted));
    if (!named)
        throw FormatError("There is no \"" + reference + "\" in this file.");

    const AssetKind kind{wanted.target, [&](const Object& object) { return wanted.accepts(&object); }};
    if (const Ref<Object> fitting = kind.Pick(named))
        return fitting.Get();
    if (const Ref<Component> component = named.As<Component>(); component && kind.accepts(*component->Owner()))
        return component->Owner().Get();
    throw FormatError("\"" + reference + "\" is no " + TypeName(*wanted.target) + ".");
}

Ref<Object> FileReader::FindInScope(const std::string& reference, const Unfilled& from)
{
    // Reads "#id/path:Class:index". For "#menu/list/Row:Image:1" the id is "menu", "list/Row" is
    // sought below it, and the result is the second Image there, as the index starts at 0 and is 0
    // when left out.
    const std::vector<std::string> parts = Split(reference.substr(1), ":");
    const std::string& path = parts[0];
    const size_t slash = path.find('/');
    const std::string id = path.substr(0, slash);
    const Ref<Component> asker = AsComponent(from.object);
    // An empty id means the object of the asking component, so "#/Title" starts from there.
    const Ref<Object> named = id.empty() && asker ? Ref<Object>(asker->Owner()) : from.scope->ids.ValueOr(id, nullptr);

    Ref<SceneObject> object = named.As<SceneObject>();
    // An asset, or nothing, is returned as it is; path and class apply to scene objects alone.
    if (!object)
        return named;
    if (slash != path.npos)
        object = FindBelow(object, path.substr(slash + 1));
    if (!object || parts.size() == 1)
        return object;

    const std::vector<Component*> components = ObjectForm::ComponentsOfClass(*object, parts[1]);
    const size_t index = parts.size() > 2 ? ParseNumber<uint32_t>(parts[2]) : 0;
    // An index past the end gives null, which Resolve reports as an unknown reference.
    return index < components.size() ? components[index] : nullptr;
}

Ref<SceneObject> FileReader::FindBelow(Ref<SceneObject> object, std::string_view path)
{
    for (const std::string& step : Split(path, "/")) {
        Ref<SceneObject> next = object->FindChild(step);
        // Ids of the templates that this object is an instance of outweigh a direct child's name
        // and reach objects at any depth in them. The outermost template is last in the list, so
        // its ids win.
        if (const Draft* draft = m_drafts.Find(object->InstanceId()))
            for (const Scope* instance : draft->instances)
                next = instance->ids.ValueOr(step, next).As<SceneObject>();
        if (!next)
            return {};
        object = next;
    }
    return object;
}

} // namespace engine
