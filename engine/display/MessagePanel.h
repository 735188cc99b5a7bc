#pragma once

#include "engine/base/Ref.h"

#include <string>

namespace engine {

class SceneObject;

// Messages for the player, over all else on the screen. It needs no content, since that may be what is broken, and it
// is no box of the desktop's, since that would hold the frame until somebody closes it.
class MessagePanel {
public:
    // Below those that show already, unless it is one of them.
    void Add(const std::string& message);
    // False if nothing showed.
    bool Close();

private:
    Ref<SceneObject> m_root;
    std::string m_messages;
};

} // namespace engine
