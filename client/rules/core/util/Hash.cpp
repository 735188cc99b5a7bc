/*
 * Computes MD5 and SHA-1 digests of text.
 */
#include "client/rules/core/util/Hash.h"

#include "engine/base/Crypto.h"

namespace GameServer::Util::Hash {

std::string md5(std::string_view input, std::string_view salt)
{
    // The salt goes after the input: "ab" with salt "c" digests "abc".
    return Crypto::ToHex(Crypto::Md5(AsBytes(std::string(input).append(salt))));
}

std::string sha1(std::string_view input)
{
    return Crypto::ToHex(Crypto::Sha1(AsBytes(input)));
}

} // namespace GameServer::Util::Hash
