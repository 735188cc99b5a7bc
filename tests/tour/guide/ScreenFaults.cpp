/*
 * Looks over the screen as it stands and returns a line for each fault. FindScreenFaults takes
 * texts, graphics and controls from one Onlooker and hands them to their checks, then walks the
 * scene's components for unset references and scroll views without content. The checks share only
 * the list that Note appends to, so one object can get several lines. The wording matters outside,
 * too: Tour.cpp drops some faults by how they end.
 */
#include "tests/tour/guide/ScreenFaults.h"

#include "client/audio/SoundBehaviours.h"
#include "engine/base/Format.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/core/Class.h"
#include "engine/core/Scene.h"
#include "engine/data/Type.h"
#include "engine/device/Screen.h"
#include "engine/localisation/Translations.h"
#include "engine/onlooker/Onlooker.h"
#include "engine/render/Sprite.h"
#include "engine/text/Localiser.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <algorithm>
#include <cctype>
#include <ranges>

namespace {

constexpr float kSmallestType = 27.5f;
// A piece may be shown a little smaller than it was made.
constexpr float kSmallestScaledType = 23.5f;
// A button may stick out by this much, as those that sit on an edge do.
constexpr float kMostOverhang = 32;

using Faults = std::vector<std::string>;

void Note(Faults& faults, const SceneObject& object, std::string_view complaint)
{
    faults.push_back(Format("{0}: {1}", object.Path(), complaint));
}

// Terms and ids have underscores, and no English text has those, braces or tags. Unnamed teams are "Player_123".
bool HasTermOrPlaceholder(std::string_view text)
{
    if (text.starts_with("Player_"))
        return false;
    // Takes digits, too, for "{0}". The parameter is unsigned because std::isalnum is undefined
    // for negative values, which bytes of UTF-8 can be as plain char.
    const auto isLetter = [](unsigned char c) { return std::isalnum(c) != 0; };
    // Two neighbours decide: "STORE_COINS" is caught at "_C" and "{0}" at "{0", while "1 < 2"
    // passes, as a space follows the sign.
    const auto startsOne = [&](char first, char second) {
        return ((first == '_' || first == '{') && isLetter(second)) || (first == '<' && second == '/');
    };
    return std::ranges::adjacent_find(text, startsOne) != text.end();
}

// The graphic's world scale divided by that of its root canvas, so that the canvas's own scale
// cancels out and only the scaling in between counts.
float ScaleOnCanvas(const Graphic& graphic)
{
    const Ref<Canvas> canvas = graphic.GetCanvas()->Root();
    return graphic.GetTransform()->LocalToWorld().yAxis.Length() /
           canvas->GetTransform()->LocalToWorld().yAxis.Length();
}

void CheckText(const Onlooker::SeenText& seen, Faults& faults)
{
    const SceneObject& object = *seen.writer->Owner();
    const Ref<Localiser> localiser = object.GetComponent<Localiser>();
    // Finds terms without an underscore as well. A text that equals its term is fine if there is a
    // translation for it.
    const bool showsItsTerm = localiser && localiser->Term() == seen.text && !Translations::Find(seen.text);
    if (showsItsTerm || HasTermOrPlaceholder(seen.text))
        Note(faults, object, Format("\"{0}\" has a term or a placeholder in it", seen.text));

    const Ref<Text> text = seen.writer.As<Text>();
    if (!text)
        return;
    if (text->Overflows())
        Note(faults, object, Format("\"{0}\" overflows its box", seen.text));
    if (text->IsCut())
        Note(faults, object, Format("\"{0}\" is cut", seen.text));
    const float scaledSize = text->ShownFontSize() * ScaleOnCanvas(*text);
    // The font size has one limit as it is and another when scaled: 28 at a scale of 0.9 is 25.2
    // and passes, at 0.8 it is 22.4 and is reported as 22, and 27 fails even unscaled.
    if (text->ShownFontSize() < kSmallestType || scaledSize < kSmallestScaledType)
        Note(faults, object,
             Format("\"{0}\" is too small at {1:0}: shorten it or give it room", seen.text, scaledSize));
}

void CheckPicture(const Image& image, Faults& faults)
{
    if (const Ref<Sprite> sprite = image.ShownSprite(); !sprite || !sprite->HasPicture())
        Note(faults, *image.Owner(), "the image has no picture");
}

// Its click sound does not count.
bool IsBound(const Button& button)
{
    // The button is const, so the sound is removed from a local copy.
    ControlEvent<> onClick = button.onClick;
    if (const Ref<ClickSoundBehaviour> sound = button.GetComponent<ClickSoundBehaviour>())
        onClick.Remove(sound.Get(), &ClickSoundBehaviour::PlaySound);
    // With as_const all three pointers have the same type, which std::array needs to deduce its
    // own.
    return std::ranges::any_of(std::array{&std::as_const(onClick), &button.onPress, &button.onRelease},
                               [](const auto* event) { return !event->bindings.empty() || !event->IsEmpty(); });
}

// A popup in front, a dimmer and the bars that a list scrolls under cover on purpose.
Ref<SceneObject> NeighbourThatCovers(const Onlooker::SeenControl& control)
{
    if (control.tapPlace || control.isClipped)
        return {};
    Ref<SceneObject> cover;
    // Relies on the front graphic coming first: those listed before the control's own lie over it.
    // One of another canvas, or one that fills the screen, ends the search without a fault;
    // otherwise the last before the control, its nearest cover, is returned. Only the control's
    // centre is looked at.
    for (const Ref<Graphic>& graphic : GraphicsAt(control.bounds.Center())) {
        if (graphic->Owner()->IsInside(*control.object))
            break;
        if (graphic->GetCanvas() != Canvas::Above(*control.object) || Onlooker::FillsScreen(*graphic->Owner()))
            return {};
        cover = graphic->Owner();
    }
    return cover;
}

void CheckControl(const Onlooker::SeenControl& control, Faults& faults)
{
    const SceneObject& object = *control.object;
    // Comes before the return below, so that a button as large as the screen must be bound, too.
    if (const Ref<Button> button = object.GetComponent<Button>(); button && control.tapPlace && !IsBound(*button))
        Note(faults, object, "the button is bound to nothing");
    if (Onlooker::FillsScreen(object))
        return;
    // What the screen cuts off, for each axis: a control 200 wide with 40 beyond the edge leaves
    // 40, which is more than 32 and a fault; 30 would be none.
    const Vector2 outside = control.bounds.size - control.bounds.Intersection({{}, Screen::Size()}).size;
    if (!control.isClipped && std::max(outside.x, outside.y) > kMostOverhang)
        Note(faults, object, "the control lies off the screen");
    if (const Ref<SceneObject> cover = NeighbourThatCovers(control))
        Note(faults, object, "the control is covered by " + cover->Path());
}

// A cross beside the header's arrow, which closes the same.
void CheckWaysBack(const std::vector<Onlooker::SeenControl>& controls, Faults& faults)
{
    // The name alone is not enough: a button without a place to tap is passed over, so both must
    // be within reach to make a fault.
    const auto find = [&](std::string_view name) {
        return std::ranges::find_if(controls, [&](const Onlooker::SeenControl& control) {
            return control.tapPlace && control.object->Name() == name;
        });
    };
    if (const auto cross = find("closeButton"); cross != controls.end() && find("backButton") != controls.end())
        Note(faults, *cross->object, "the header's arrow shows, too");
}

// The engine's own references are all optional.
bool IsEngines(const std::type_info& type)
{
    // GCC and Clang write a nested name as N and then each part after its length, so types in the
    // namespace engine start like this, and those in one called engines would start with
    // "N7engines".
    return std::string_view(type.name()).starts_with("N6engine");
}

bool IsInheritedFromEngine(const Component& component, const RecordField& field)
{
    // Fields are matched by name against those of each engine class that the component is an
    // instance of.
    return std::ranges::any_of(Class::All(), [&](const Class* base) {
        return base->fields && IsEngines(*base->type) && base->isInstance(component) &&
               base->fields().As<RecordType>().FindField(field.name);
    });
}

// Walks type and value together: a reference is unset when it is null, a list when any item has an
// unset one, and a client's record when any field not marked as empty has. An empty list has
// nothing unset, and engine records are not entered.
bool HasUnsetReference(const Type& type, const void* value)
{
    if (type.kind == Kind::Reference)
        return !type.As<ReferenceType>().get(value);
    if (type.kind == Kind::List) {
        const auto& list = type.As<ListType>();
        return std::ranges::any_of(std::views::iota(size_t{0}, list.count(value)),
                                   [&](size_t i) { return HasUnsetReference(list.item(), list.At(value, i)); });
    }
    return type.kind == Kind::Record && !IsEngines(*type.id) &&
           std::ranges::any_of(type.As<RecordType>().fields, [&](const RecordField& field) {
               return !field.emptyByDefault && HasUnsetReference(*field.type, field.In(value));
           });
}

void CheckReferences(const Component& component, Faults& faults)
{
    const Class* registered = IsEngines(typeid(component)) ? nullptr : Class::Find(typeid(component));
    if (!registered)
        return;
    // The fields are found from the start of the whole object, and its Component part may lie
    // elsewhere in it. This cast gives the address of the most derived object, whose type is the
    // one typeid found.
    const void* record = dynamic_cast<const void*>(&component);
    for (const RecordField& field : registered->fields().As<RecordType>().fields)
        if (!field.emptyByDefault && HasUnsetReference(*field.type, field.In(record)) &&
            !IsInheritedFromEngine(component, field))
            Note(faults, *component.Owner(),
                 Format("{0}.{1} is unset, and not marked EmptyByDefault", registered->name, field.name));
}

} // namespace

std::vector<std::string> FindScreenFaults()
{
    Faults faults;
    const Onlooker onlooker;
    for (const Onlooker::SeenText& text : onlooker.Texts())
        CheckText(text, faults);
    for (const Ref<Graphic>& graphic : onlooker.Graphics())
        if (const Ref<Image> image = graphic.As<Image>())
            CheckPicture(*image, faults);
    const std::vector<Onlooker::SeenControl> controls = onlooker.Controls();
    for (const Onlooker::SeenControl& control : controls)
        CheckControl(control, faults);
    CheckWaysBack(controls, faults);
    for (const Ref<SceneObject>& root : Scenes::Roots())
        for (const Ref<Component>& component : root->GetComponentsInChildren<Component>()) {
            CheckReferences(*component, faults);
            if (const Ref<ScrollView> list = component.As<ScrollView>(); list && !list->content)
                Note(faults, *list->Owner(), "the scroll view has no content");
        }
    return faults;
}
