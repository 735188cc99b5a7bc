#pragma once

#include "client/Prelude.h"

#include <string>
#include <typeinfo>

// How a design tool should present a field. The game never reads them.

// A text, or a list of texts, that names an asset of that class in the bundles.
struct BundleAssetAttribute {
    const std::type_info& type;
};

// A text that is a localisation key.
struct LocTextAttribute {};

struct ReadOnlyAttribute {};

struct PasswordAttribute {};

// The limits between which a MinMaxRange is edited.
struct MinMaxRangeAttribute {
    float minLimit = 0;
    float maxLimit = 0;
};

namespace Vantor {

// An area with a caption, which calls the method with what is dropped on it.
struct DragAndDropAttribute {
    std::string MethodToCall;
    std::string Text;
    float Height = 0;
};

} // namespace Vantor
