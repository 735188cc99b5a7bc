/*
 * Converts a bundle hash between its 16 bytes and hexadecimal text.
 */
#include "engine/assets/BundleHash.h"

#include "engine/base/Crypto.h"
#include "engine/base/Error.h"

#include <algorithm>

namespace engine {

BundleHash BundleHash::Parse(std::string_view text)
{
    BundleHash hash;
    if (text.size() != 2 * hash.bytes.size())
        throw FormatError("\"" + std::string(text) + "\" is not a hash of 32 hexadecimal digits");
    // The copy does not check the array's size, so the text's length had to be checked before.
    std::ranges::copy(Crypto::FromHex(text), hash.bytes.begin());
    return hash;
}

std::string BundleHash::ToText() const
{
    return Crypto::ToHex(bytes);
}

} // namespace engine
