#pragma once

#include "client/Prelude.h"
#include "engine/controls/Handlers.h"
#include "engine/ui/Graphic.h"

class NonDrawingGraphic : public TouchArea {
    BOOST_DESCRIBE_CLASS(NonDrawingGraphic, (TouchArea), (), (), ())
};

// Tells a Draggable when it is dragged in and out.
class DropZone : public Component, public HoverHandler, public DropHandler {
public:
    static constexpr bool kNeedsRect = true;

    void OnPointerEnter(const PointerEvent&) override;
    void OnPointerExit(const PointerEvent&) override;
    void OnDrop(const PointerEvent&) override;

    BOOST_DESCRIBE_CLASS(DropZone, (Component), (), (), ())
};
