#pragma once

#include "engine/core/Component.h"

namespace engine {

template<class T>
class Marks;
class Box;
class Graphic;
class Image;
class Text;

// Keeps the graphic on its object like another one, so that a piece of several graphics is set in one place.
class Echo : public Component {
public:
    static constexpr bool kNeedsRect = true;

    Ref<Graphic> colorOf;
    // The darker colour of its lip.
    Ref<Box> shadeOf;
    Ref<Text> textOf;
    Ref<Image> spriteOf;

    static void MarkFields(Marks<Echo>&);

private:
    void OnEnable() override { OnLateUpdate(); }
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(Echo, (Component), (colorOf, shadeOf, textOf, spriteOf), (), ())
};

} // namespace engine
