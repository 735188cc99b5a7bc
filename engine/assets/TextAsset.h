#pragma once

#include "engine/core/Object.h"

#include <string>

namespace engine {

// The content of a ".bytes", ".txt", ".csv" or ".json" file.
class TextAsset final : public Asset {
public:
    // Byte for byte.
    std::string content;

    // Without a byte order mark.
    std::string_view Text() const;

private:
    BOOST_DESCRIBE_CLASS(TextAsset, (Asset), (content), (), ())
};

} // namespace engine
