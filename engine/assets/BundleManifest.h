#pragma once

#include "engine/assets/BundleHash.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The list of the bundles that ship with the game: {"bundles": {"<name>": "<hash>", ...}}.
class BundleManifest {
public:
    // Throws for another form.
    static BundleManifest Parse(std::string_view text);

    std::vector<std::string> Names() const { return m_hashes.Keys(); }
    // All zero for an unknown name.
    BundleHash HashOf(std::string_view name) const { return m_hashes.ValueOr(name, {}); }

private:
    OrderedMap<std::string, BundleHash> m_hashes;
};

} // namespace engine
