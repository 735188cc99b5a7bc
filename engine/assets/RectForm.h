#pragma once

#include "engine/core/RectTransform.h"
#include "engine/data/Json.h"

#include <optional>

namespace engine {

// Where a file puts a rectangle: the keys "at", "size", "inset", "offset" and "pivot" of Templates.h. They are kept as
// they were written, so that a template, a look and the object itself can each say a part.
class RectForm {
public:
    static bool HasKey(std::string_view key);
    // Whether the object's keys ask for a rectangle.
    static bool IsIn(const Json& object);
    // Leaves out what is the default, but never "at".
    static Json Write(const RectTransform::Values&);

    // Throws for a faulty value, which changes nothing.
    void Read(std::string_view key, const Json& value);
    RectTransform::Values Values() const;

private:
    Vector2 m_anchorMin{0.5f, 0.5f};
    Vector2 m_anchorMax{0.5f, 0.5f};
    Vector2 m_size{100, 100};
    // At the left and the bottom, and at the right and the top.
    Vector2 m_insetMin;
    Vector2 m_insetMax;
    Vector2 m_offset;
    std::optional<Vector2> m_pivot;
};

} // namespace engine
