#include "engine/assets/FileReader.h"

#include "engine/assets/AssetFormat.h"
#include "engine/assets/AssetLibrary.h"
#include "engine/assets/ObjectForm.h"
#include "engine/assets/Templates.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Strings.h"
#include "engine/base/TypeName.h"
#include "engine/core/Class.h"
#include "engine/core/Engine.h"
#include "engine/core/Transform.h"
#include "engine/data/JsonMapping.h"

#include <algorithm>

namespace engine {

namespace {

template<class Family>
std::unique_ptr<Family> Make(const Json& json)
{
    const Class& named = Class::Named(json.At("class").AsText());
    std::unique_ptr<Object> made = named.create ? named.create() : nullptr;
    if (!dynamic_cast<Family*>(made.get()) || dynamic_cast<Transform*>(made.get()))
        throw FormatError("A " + named.name + " cannot be made here.");
    return std::unique_ptr<Family>(static_cast<Family*>(made.release()));
}

// Faults are passed over here: reading the components reports them.
bool NamesComponentThatNeedsRect(const Json& object)
{
    const Json* components = object.Find("components");
    return components && components->IsArray() && std::ranges::any_of(components->Items(), [](const Json& component) {
               const Json* name = component.Find("class");
               const Class* named = name && name->IsText() ? Class::Find(name->AsText()) : nullptr;
               return named && named->needsRect;
           });
}

std::string PlaceInFile(const Object& object)
{
    if (const auto* component = dynamic_cast<const Component*>(&object))
        return component->Owner()->Path() + ": " + object.ClassName();
    const auto* node = dynamic_cast<const SceneObject*>(&object);
    return node ? node->Path() : object.Name();
}

// Each can be taken once, so that two entries of one class or name amend two things.
template<class T, class Matches>
Ref<T> TakeFirst(std::vector<Ref<T>>& candidates, Matches matches)
{
    const auto found = std::ranges::find_if(candidates, [&](const Ref<T>& entry) { return entry && matches(*entry); });
    return found == candidates.end() ? nullptr : std::exchange(*found, nullptr);
}

void LoadTemplate(const AssetFile& file)
{
    const Json json = Json::Parse(AsText(file.bytes));
    FileReader reader(file.place);
    const Ref<SceneObject> root = reader.AddTree(json);
    if (root->Name().empty())
        root->SetName(file.name);
    file.contents.push_back(root);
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
    const Json json = Json::Parse(AsText(file.bytes));
    FileReader reader(file.place);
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
    const Json json = Json::Parse(text);
    FileReader reader("template text");
    const Ref<SceneObject> root = reader.AddTree(json);
    reader.Finish();
    Service<AssetLibrary>().TrackTemplate(root);
    return root;
}

FileReader::FileReader(std::string place)
{
    m_scopes.push_back({.place = std::move(place)});
}

Ref<SceneObject> FileReader::AddTree(const Json& json)
{
    return AddObject(json, nullptr, m_scopes.front());
}

Ref<Asset> FileReader::AddAsset(const Json& json, const std::string& name)
{
    std::unique_ptr<Asset> made = Make<Asset>(json);
    const Ref<Asset> asset = made.get();
    m_scopes.front().ids.Add(name, asset);
    Asset::Keep(std::move(made));
    asset->SetName(name);
    m_made.push_back(asset);
    m_unfilled.push_back({asset, &json, &m_scopes.front()});
    return asset;
}

Ref<SceneObject> FileReader::AddObject(const Json& json, Ref<SceneObject> parent, Scope& scope, bool needsRect)
{
    if (!json.IsObject())
        json.ThrowExpected("an object");
    const Json* rect = json.Find("rect");
    needsRect = needsRect || (rect && !rect->IsNull()) || NamesComponentThatNeedsRect(json);

    Ref<SceneObject> object;
    if (const Json* templateName = json.Find("template")) {
        Scope& instance = OpenInstance(templateName->AsText(), scope);
        object = AddObject(instance.json, parent, instance, needsRect);
        if (object->Name().empty())
            object->SetName(FileIndex::NameOf(instance.place));
    } else {
        const bool hasRect = needsRect || (!rect && parent && parent->GetRectTransform());
        object = SceneObject::CreateDormant("", hasRect ? TransformKind::Rect : TransformKind::Plain);
        if (parent)
            object->SetParent(parent, Placement::KeepLocal);
    }
    Amend(*object, json, scope);
    return object;
}

FileReader::Scope& FileReader::OpenInstance(const std::string& templateName, const Scope& outer)
{
    const auto [place, bytes] = Service<AssetLibrary>().ReadTemplate(templateName);
    for (const Scope* scope = &outer; scope; scope = scope->outer)
        if (scope->place == place)
            throw FormatError("The template \"" + templateName + "\" contains itself.");
    try {
        return m_scopes.emplace_back(Scope{place, &outer, Json::Parse(AsText(bytes))});
    } catch (const FormatError& error) {
        throw FormatError(place + ": " + error.what());
    }
}

void FileReader::Amend(SceneObject& object, const Json& json, Scope& scope)
{
    Try(scope, object, [&] { ObjectForm::Read(json, object); });
    if (const Json* id = json.Find("id"))
        Try(scope, object, [&] { scope.ids.Add(id->AsText(), &object); });
    if (const Json* components = json.Find("components"))
        Try(scope, object, [&] { AddComponents(object, *components, scope); });
    if (const Json* children = json.Find("children"))
        Try(scope, object, [&] { AddChildren(object, *children, scope); });
}

void FileReader::AddComponents(SceneObject& object, const Json& list, const Scope& scope)
{
    std::vector<Ref<Component>> inherited(object.ComponentList().begin() + 1, object.ComponentList().end());
    for (const Json& json : list.Items()) {
        Try(scope, object, [&] {
            const std::string& className = json.At("class").AsText();
            Ref<Component> component =
                TakeFirst(inherited, [&](const Object& old) { return old.ClassName() == className; });
            if (!component) {
                std::unique_ptr<Component> made = Make<Component>(json);
                component = made.get();
                object.Attach(std::move(made));
                m_made.push_back(component);
            }
            m_unfilled.push_back({component, &json, &scope});
            if (const Json* enabled = json.Find("enabled"))
                component->SetEnabled(enabled->AsBool());
        });
    }
}

void FileReader::AddChildren(SceneObject& object, const Json& list, Scope& scope)
{
    std::vector<Ref<SceneObject>> inherited = object.Children();
    for (const Json& json : list.Items()) {
        const Json* name = json.Find("name");
        if (const auto child = TakeFirst(inherited, [&](const Object& old) { return name && *name == old.Name(); }))
            Amend(*child, json, scope);
        else
            Try(scope, object, [&] { AddObject(json, &object, scope); });
    }
}

void FileReader::Finish()
{
    for (const Unfilled& unfilled : m_unfilled)
        Try(*unfilled.scope, *unfilled.object, [&] { Fill(unfilled); });
    for (const Ref<Object>& object : m_made)
        if (object)
            Try(m_scopes.front(), *object, [&] { object->OnLoaded(); });
}

void FileReader::Fill(const Unfilled& unfilled)
{
    static const std::vector<std::string_view> kComponentKeys{"class", "enabled"};
    static const std::vector<std::string_view> kAssetKeys{"class"};

    Object& object = *unfilled.object;
    const auto resolve = [&](const std::string& reference, const ReferenceType& wanted) {
        return Resolve(reference, wanted, *unfilled.scope);
    };
    ReadAuthored(*unfilled.json, Class::Of(object).fields(), dynamic_cast<void*>(&object), resolve,
                 unfilled.object.As<Asset>() ? kAssetKeys : kComponentKeys);
}

Tracked* FileReader::Resolve(const std::string& reference, const ReferenceType& wanted, const Scope& scope)
{
    const Ref<Object> named =
        reference.starts_with('#') ? FindInScope(reference, scope) : Service<AssetLibrary>().Resolve(reference);
    if (!named)
        throw FormatError("There is no \"" + reference + "\" in this file.");

    const AssetKind kind{wanted.target, [&](const Object& object) { return wanted.accepts(&object); }};
    if (const Ref<Object> fitting = kind.Pick(named))
        return fitting.Get();
    if (const Ref<Component> component = named.As<Component>(); component && kind.accepts(*component->Owner()))
        return component->Owner().Get();
    throw FormatError("\"" + reference + "\" is no " + TypeName(*wanted.target) + ".");
}

Ref<Object> FileReader::FindInScope(const std::string& reference, const Scope& scope)
{
    const std::vector<std::string> parts = Split(reference.substr(1), ":");
    const std::string& path = parts[0];
    const size_t slash = path.find('/');
    const Ref<Object> named = scope.ids.ValueOr(path.substr(0, slash), nullptr);

    Ref<SceneObject> object = named.As<SceneObject>();
    if (!object)
        return named;
    if (slash != path.npos)
        object = object->FindChild(path.substr(slash + 1));
    if (!object || parts.size() == 1)
        return object;

    const std::vector<Component*> components = ObjectForm::ComponentsOfClass(*object, parts[1]);
    const size_t index = parts.size() > 2 ? ParseNumber<uint32_t>(parts[2]) : 0;
    return index < components.size() ? components[index] : nullptr;
}

void FileReader::Try(const Scope& scope, const Object& at, const std::function<void()>& step)
{
    try {
        step();
    } catch (const std::exception& error) {
        Log::Error(scope.place + ": " + PlaceInFile(at) + ": " + error.what(), &at);
    }
}

} // namespace engine
