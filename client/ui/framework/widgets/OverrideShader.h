#pragma once

#include "client/Prelude.h"
#include "engine/base/OrderedMap.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

namespace engine {
class Graphic;
class Material;
} // namespace engine

// Greys out, or otherwise restyles, every graphic on its object and below. What it restores is the look that each had
// when it was first met.
class OverrideShader : public Component {
public:
    void ApplyOverride(bool apply);
    // Records the graphics that are new.
    void Check();

    Ref<Material> overrideMaterial;
    Color overrideTextColor = Colors::kGray;
    bool ignoreText = false;

private:
    struct Original {
        Ref<Graphic> graphic;
        Ref<Material> material;
        Color color;
    };

    // By instance id.
    OrderedMap<int32_t, Original> m_originals;

    BOOST_DESCRIBE_CLASS(OverrideShader, (Component), (overrideMaterial, overrideTextColor, ignoreText), (), ())
};
