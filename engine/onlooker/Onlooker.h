#pragma once

#include "engine/ui/DrawList.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Component;
class SceneObject;

// What a person in front of the screen could read and tap. It holds for the frame in which it was made, and draws
// nothing. Places are screen pixels from the bottom left. Texts are compared without case, markup and pictures.
class Onlooker {
public:
    struct SeenText {
        // A Text, or a TextRenderer in the scene.
        Ref<Component> writer;
        std::string text;
        Vector2 centre;
    };

    // An object that takes clicks or presses and is interactable, whether a finger can get at it or not.
    struct SeenControl {
        Ref<SceneObject> object;
        Rect bounds;
        // A scrolling list may have it out of view.
        bool isClipped = false;
        // None while no tap would reach it.
        std::optional<Vector2> tapPlace;
    };

    Onlooker();

    // Back to front: those that are on the screen, not faded out and not behind something solid.
    std::vector<Ref<Graphic>> Graphics() const;
    std::vector<SeenText> Texts() const;
    std::vector<SeenControl> Controls() const;

    // As whole words of a visible text: "victory" is in "Victory!", but "50" is not in "1,250" or "50,000".
    bool Sees(std::string_view words) const;
    // Where to tap the first control that shows exactly this text. For one without words, "#slot2/skipButton" names
    // objects on its path, from the outside in.
    std::optional<Vector2> FindControl(std::string_view label) const;
    // One line for each visible text and each control that a tap would reach, with its path and centre.
    std::string Describe() const;

    static Rect BoundsOf(const SceneObject&);
    static bool FillsScreen(const SceneObject&);

private:
    struct Placed : PlacedGraphic {
        // Within its clip and the screen.
        Rect shown;
    };

    bool IsVisible(size_t index) const;
    bool IsBehindSomething(size_t index) const;
    Ref<Graphic> TopmostAt(Vector2) const;
    SeenControl Examine(Ref<SceneObject> control, const Placed& surface) const;
    std::optional<Vector2> FindControlByPath(std::string_view names) const;
    std::optional<Vector2> FindControlOf(const SeenText&) const;

    std::vector<Placed> m_graphics;
};

} // namespace engine
