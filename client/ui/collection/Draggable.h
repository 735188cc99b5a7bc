#pragma once

#include "client/Prelude.h"
#include "client/common/NotYetBuilt.h"
#include "engine/core/Component.h"

class DropZone;

// A tile that can be lifted and dragged to another slot. So far it has only what a drop zone calls.
class Draggable : public Component {
public:
    void EnteringDropZone(DropZone&) { NotYetBuilt("Draggable.EnteringDropZone"); }
    void LeavingDropZone(DropZone&) { NotYetBuilt("Draggable.LeavingDropZone"); }
};
