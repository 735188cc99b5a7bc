#include "engine/onlooker/Onlooker.h"

#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/controls/Control.h"
#include "engine/controls/EventSystem.h"
#include "engine/core/Scene.h"
#include "engine/device/InputScript.h"
#include "engine/device/Screen.h"
#include "engine/display/Display.h"
#include "engine/render/Camera.h"
#include "engine/text/Markup.h"
#include "engine/text/Text.h"
#include "engine/text/TextRenderer.h"
#include "engine/ui/Box.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EnabledComponents.h"

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

constexpr float kLeastVisibleAlpha = 0.1f;
constexpr float kLeastSolidAlpha = 0.95f;
// The centre first. A badge or a smaller button may lie there, and leave the rest free.
constexpr Vector2 kPlacesToTry[] = {{0.5f, 0.5f},  {0.5f, 0.2f},  {0.5f, 0.8f},
                                    {0.15f, 0.5f}, {0.85f, 0.5f}, {0.05f, 0.05f}};

[[maybe_unused]] const bool kServesScripts = InputScript::Eyes{
    .findControl = [](std::string_view label) { return Onlooker().FindControl(label); },
    .sees = [](std::string_view text) { return Onlooker().Sees(text); },
    .describe = [] { return Onlooker().Describe(); },
    .savePicture = [](const std::string& file) { Display::SavePicture(file); },
}
                                                 .Install();

Rect WholeScreen()
{
    return {{}, Screen::Size()};
}

bool HasArea(const Rect& rect)
{
    return rect.size.x >= 1 && rect.size.y >= 1;
}

bool Encloses(const Rect& outer, const Rect& inner)
{
    return Distance(outer.Intersection(inner).size, inner.size) < 1;
}

// On one line, with single spaces and no pictures.
std::string AsRead(std::string_view source)
{
    std::u32string characters = ToCodePoints(WithoutMarkup(source));
    std::ranges::replace_if(characters, [](char32_t c) { return c == kSpriteCharacter || IsWhiteSpace(c); }, U' ');
    return Join(Split(FromCodePoints(characters), " ", EmptyParts::Drop), " ");
}

std::string WordsOf(const Graphic& graphic)
{
    const auto* text = dynamic_cast<const Text*>(&graphic);
    return text ? AsRead(text->GetText()) : "";
}

// Whether a word or a number goes on across the gap before this byte.
bool IsInsideWord(std::string_view text, size_t gap)
{
    const auto at = [&](size_t index) { return index < text.size() ? static_cast<unsigned char>(text[index]) : 0; };
    const auto partsDigits = [&](size_t index) {
        return (at(index) == ',' || at(index) == '.') && std::isdigit(at(index - 1)) && std::isdigit(at(index + 1));
    };
    return (std::isalnum(at(gap - 1)) && std::isalnum(at(gap))) || partsDigits(gap - 1) || partsDigits(gap);
}

bool HasWords(std::string_view text, std::string_view words)
{
    for (size_t at = text.find(words); at != text.npos; at = text.find(words, at + 1))
        if (!IsInsideWord(text, at) && !IsInsideWord(text, at + words.size()))
            return true;
    return false;
}

// The interactable object that a touch on this one would go to.
Ref<SceneObject> ControlAbove(Ref<SceneObject> object)
{
    while (object && !FirstEnabled<ClickHandler>(*object) && !FirstEnabled<PressHandler>(*object))
        object = object->Parent();
    const Control* control = object ? FirstEnabled<Control>(*object) : nullptr;
    return control && !control->IsInteractable() ? nullptr : object;
}

bool HasOnPath(const SceneObject& object, std::string_view names)
{
    const std::vector<std::string> path = Split(object.Path(), "/");
    auto step = path.begin();
    for (const std::string& name : Split(names, "/")) {
        step = std::find(step, path.end(), name);
        if (step++ == path.end())
            return false;
    }
    return true;
}

void AddTextsInTheScene(std::vector<Onlooker::SeenText>& texts)
{
    const Ref<Camera> camera = Camera::Main();
    if (!camera)
        return;
    for (const Ref<SceneObject>& root : Scenes::Roots()) {
        for (const Ref<TextRenderer>& sign : root->GetComponentsInChildren<TextRenderer>()) {
            const Vector3 place = camera->WorldToScreen(sign->GetTransform()->Position());
            std::string text = AsRead(sign->GetText());
            if (sign->IsActiveAndEnabled() && !text.empty() && place.z > 0 && WholeScreen().Contains(place.XY()))
                texts.push_back({sign, std::move(text), place.XY()});
        }
    }
}

} // namespace

Onlooker::Onlooker()
{
    for (const PlacedGraphic& placed : CollectGraphics()) {
        const Rect window = WholeScreen().Intersection(placed.clip.value_or(WholeScreen()));
        m_graphics.push_back({placed, BoundsOf(*placed.graphic->Owner()).Intersection(window)});
    }
}

std::vector<Ref<Graphic>> Onlooker::Graphics() const
{
    std::vector<Ref<Graphic>> graphics;
    for (size_t i = 0; i < m_graphics.size(); ++i)
        if (IsVisible(i))
            graphics.push_back(m_graphics[i].graphic);
    return graphics;
}

std::vector<Onlooker::SeenText> Onlooker::Texts() const
{
    std::vector<SeenText> texts;
    AddTextsInTheScene(texts);
    for (size_t i = 0; i < m_graphics.size(); ++i)
        if (std::string text = WordsOf(*m_graphics[i].graphic); !text.empty() && IsVisible(i))
            texts.push_back({m_graphics[i].graphic, std::move(text), m_graphics[i].shown.Center()});
    return texts;
}

std::vector<Onlooker::SeenControl> Onlooker::Controls() const
{
    std::vector<SeenControl> controls;
    for (const Placed& surface : m_graphics) {
        const Ref<SceneObject> object = surface.takesTouches ? ControlAbove(surface.graphic->Owner()) : nullptr;
        if (!object)
            continue;
        const auto known = std::ranges::find(controls, object, &SeenControl::object);
        if (known == controls.end())
            controls.push_back(Examine(object, surface));
        else if (!known->tapPlace)
            known->tapPlace = Examine(object, surface).tapPlace;
    }
    return controls;
}

bool Onlooker::Sees(std::string_view words) const
{
    const std::string wanted = ToLower(AsRead(words));
    return std::ranges::any_of(Texts(), [&](const SeenText& seen) { return HasWords(ToLower(seen.text), wanted); });
}

std::optional<Vector2> Onlooker::FindControl(std::string_view label) const
{
    if (label.starts_with('#'))
        return FindControlByPath(label.substr(1));
    const std::string wanted = AsRead(label);
    for (const SeenText& seen : Texts())
        if (const auto place = EqualsIgnoringCase(seen.text, wanted) ? FindControlOf(seen) : std::nullopt)
            return place;
    return {};
}

std::string Onlooker::Describe() const
{
    std::string lines = "The screen shows:";
    for (const auto& [writer, text, centre] : Texts())
        lines += Format("\n  text \"{0}\"  {1}  ({2:0}, {3:0})", text, writer->Owner()->Path(), centre.x, centre.y);
    for (const SeenControl& control : Controls())
        if (const std::optional<Vector2>& place = control.tapPlace)
            lines += Format("\n  control  {0}  ({1:0}, {2:0})", control.object->Path(), place->x, place->y);
    return lines;
}

Rect Onlooker::BoundsOf(const SceneObject& object)
{
    const Ref<RectTransform> transform = object.GetRectTransform();
    if (!transform)
        return {};
    const Ref<Canvas> canvas = Canvas::Above(object);
    return ScreenBounds(*transform, canvas ? canvas->GetCamera() : nullptr);
}

bool Onlooker::FillsScreen(const SceneObject& object)
{
    return Encloses(BoundsOf(object), WholeScreen());
}

bool Onlooker::IsVisible(size_t index) const
{
    const Placed& placed = m_graphics[index];
    return placed.alpha * placed.graphic->Alpha() >= kLeastVisibleAlpha && HasArea(placed.shown) &&
           !IsBehindSomething(index);
}

// A picture may have holes, so only boxes and backdrops count as solid.
bool Onlooker::IsBehindSomething(size_t index) const
{
    return std::any_of(
        m_graphics.begin() + static_cast<ptrdiff_t>(index) + 1, m_graphics.end(), [&](const Placed& front) {
            const Graphic& graphic = *front.graphic;
            if (!front.takesTouches || front.alpha * graphic.Alpha() < kLeastSolidAlpha ||
                !Encloses(front.shown, m_graphics[index].shown))
                return false;
            const bool draws = graphic.IsDrawn() && !graphic.Vertices().indices.empty();
            return draws &&
                   (front.graphic.As<Box>() || (Encloses(front.shown, WholeScreen()) && !front.graphic.As<Text>()));
        });
}

Ref<Graphic> Onlooker::TopmostAt(Vector2 point) const
{
    if (const Ref<EventSystem> events = EventSystem::Current(); events && events->IsSecondTap(point))
        return {};
    for (auto placed = m_graphics.rbegin(); placed != m_graphics.rend(); ++placed) {
        if (!placed->takesTouches || !placed->shown.Contains(point))
            continue;
        const RectTransform& rect = *placed->graphic->GetRectTransform();
        if (const std::optional<Vector2> local = ScreenToLocal(rect, point); local && rect.GetRect().Contains(*local))
            return placed->graphic;
    }
    return {};
}

Onlooker::SeenControl Onlooker::Examine(Ref<SceneObject> object, const Placed& surface) const
{
    SeenControl control{object, BoundsOf(*surface.graphic->Owner()), surface.clip.has_value()};
    if (!HasArea(surface.shown))
        return control;
    for (const Vector2 share : kPlacesToTry) {
        const Vector2 place = surface.shown.PointAt(share);
        if (const Ref<Graphic> hit = TopmostAt(place); hit && ControlAbove(hit->Owner()) == object) {
            control.tapPlace = place;
            break;
        }
    }
    return control;
}

std::optional<Vector2> Onlooker::FindControlByPath(std::string_view names) const
{
    for (const SeenControl& control : Controls())
        if (control.tapPlace && HasOnPath(*control.object, names))
            return control.tapPlace;
    return {};
}

// The control lies around the text, or beside it as the button that is laid over a tile does. One on another canvas
// belongs to a popup in front.
std::optional<Vector2> Onlooker::FindControlOf(const SeenText& seen) const
{
    const Ref<SceneObject> label = seen.writer->Owner();
    const Ref<Graphic> hit = TopmostAt(seen.centre);
    const Ref<SceneObject> control = hit ? ControlAbove(hit->Owner()) : nullptr;
    const Ref<SceneObject> family = control ? control->Parent() : nullptr;
    const bool isBeside = family && label->IsInside(*family) && Canvas::Above(*control) == Canvas::Above(*label);
    if (isBeside || (control && label->IsInside(*control)))
        return seen.centre;
    return {};
}

} // namespace engine
