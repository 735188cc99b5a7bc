#pragma once

#include <string>

namespace engine {

// A graphic that writes without being a Text, so that scripts and tests can read it too.
class Legible {
public:
    virtual std::string ShownText() const = 0;

protected:
    ~Legible() = default;
};

} // namespace engine
