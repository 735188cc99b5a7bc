#pragma once

#include "engine/base/Bytes.h"

#include <string>

namespace engine::Crypto {

inline constexpr size_t kAesKeySize = 32;
inline constexpr size_t kAesBlockSize = 16;

// AES-256 in CBC mode with PKCS #7 padding. A key or an initial vector of the wrong size raises an ArgumentError.
Bytes Encrypt(ByteView plain, ByteView key, ByteView initialVector);
// Raises a FormatError when the length or the padding is wrong, as it mostly, but not always, is with a wrong key.
Bytes Decrypt(ByteView cipher, ByteView key, ByteView initialVector);
// PBKDF2 with HMAC-SHA1.
Bytes DeriveKey(std::string_view password, ByteView salt, int iterations, size_t size);
// From the system's source: for keys, salts and ids, never for play.
Bytes RandomBytes(size_t count);

Bytes Md5(ByteView);
Bytes Sha1(ByteView);
uint32_t Crc32(ByteView);

// Ed25519. False also for a key or a signature of the wrong size.
bool IsSignedBy(ByteView publicKey, ByteView message, ByteView signature);

// Lower case. Reading takes either case and raises a FormatError.
std::string ToHex(ByteView);
Bytes FromHex(std::string_view);
// With padding. Reading skips white space and raises a FormatError.
std::string ToBase64(ByteView);
Bytes FromBase64(std::string_view);

} // namespace engine::Crypto
