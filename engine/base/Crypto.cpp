/*
 * Wraps OpenSSL and Boost for encryption, digests, key derivation, random bytes, signatures and
 * text encodings. Both AES directions run through RunAes and both OpenSSL digests through Digest.
 * Failures reported by OpenSSL become exceptions, except in IsSignedBy, which answers false.
 */
#include "engine/base/Crypto.h"

#include "engine/base/Error.h"
#include "engine/base/Format.h"

#include <boost/algorithm/hex.hpp>
#include <boost/crc.hpp>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <cctype>
#include <memory>

namespace engine::Crypto {

namespace {

void Check(int result, std::string_view what)
{
    // These OpenSSL calls return 1 for success; 0 and negative results both mean failure.
    if (result != 1)
        throw Error(Format("OpenSSL failed to compute {0}", what));
}

// The numbers are what EVP_CipherInit expects as its last argument.
enum class Direction { Decrypt = 0, Encrypt = 1 };

Bytes RunAes(Direction direction, ByteView input, ByteView key, ByteView initialVector)
{
    // OpenSSL gets bare pointers and reads as many bytes as the cipher needs, so the sizes must be
    // checked before.
    if (key.size() != kAesKeySize || initialVector.size() != kAesBlockSize) {
        throw ArgumentError(Format("AES-256 takes a key of {0} bytes and an initial vector of {1}, not {2} and {3}",
                                   kAesKeySize, kAesBlockSize, key.size(), initialVector.size()));
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                                 EVP_CIPHER_CTX_free);
    Check(
        EVP_CipherInit(cipher.get(), EVP_aes_256_cbc(), key.data(), initialVector.data(), static_cast<int>(direction)),
        "AES");

    // Padding adds 1 to 16 bytes, so one more block is enough: 20 bytes encrypt to 32, and 16 also
    // to 32.
    Bytes output(input.size() + kAesBlockSize);
    int size = 0;
    int lastSize = 0;
    Check(EVP_CipherUpdate(cipher.get(), output.data(), &size, input.data(), input.size()), "AES");
    // When decrypting, the last block is held back until here, where length and padding are
    // checked. Hence a failure is blamed on the data and not on OpenSSL.
    if (EVP_CipherFinal(cipher.get(), output.data() + size, &lastSize) != 1)
        throw FormatError("The data is damaged or was encrypted with another key");
    output.resize(size + lastSize);
    return output;
}

Bytes Digest(const EVP_MD* method, ByteView bytes)
{
    // The method tells the size: 16 bytes for MD5, 20 for SHA-1.
    Bytes digest(EVP_MD_get_size(method));
    Check(EVP_Digest(bytes.data(), bytes.size(), digest.data(), nullptr, method, nullptr), "a digest");
    return digest;
}

} // namespace

Bytes Encrypt(ByteView plain, ByteView key, ByteView initialVector)
{
    return RunAes(Direction::Encrypt, plain, key, initialVector);
}

Bytes Decrypt(ByteView cipher, ByteView key, ByteView initialVector)
{
    return RunAes(Direction::Decrypt, cipher, key, initialVector);
}

Bytes DeriveKey(std::string_view password, ByteView salt, int iterations, size_t size)
{
    // The same four arguments give the same key, so salt, iterations and size must be known again
    // to decrypt later.
    Bytes key(size);
    Check(PKCS5_PBKDF2_HMAC_SHA1(password.data(), password.size(), salt.data(), salt.size(), iterations, size,
                                 key.data()),
          "a key");
    return key;
}

Bytes RandomBytes(size_t count)
{
    Bytes bytes(count);
    // A failure throws, so the zeros that fill the buffer are never returned as random.
    Check(RAND_bytes(bytes.data(), count), "random bytes");
    return bytes;
}

Bytes Md5(ByteView bytes)
{
    return Digest(EVP_md5(), bytes);
}

Bytes Sha1(ByteView bytes)
{
    return Digest(EVP_sha1(), bytes);
}

uint32_t Crc32(ByteView bytes)
{
    // The common CRC-32, as in ZIP and PNG: the text "123456789" gives cbf43926.
    boost::crc_32_type crc;
    crc.process_bytes(bytes.data(), bytes.size());
    return crc.checksum();
}

bool IsSignedBy(ByteView publicKey, ByteView message, ByteView signature)
{
    // Null for a key of the wrong length, which is why the key is tested before its use below.
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, publicKey.data(), publicKey.size()), EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 does its own hashing, so no digest is named and the message is passed whole.
    // Comparing with 1 matters, since errors can be negative and would count as true.
    return key && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(check.get(), signature.data(), signature.size(), message.data(), message.size()) == 1;
}

std::string ToHex(ByteView bytes)
{
    std::string text;
    boost::algorithm::hex_lower(bytes.begin(), bytes.end(), std::back_inserter(text));
    return text;
}

// The readers' errors do not quote their input, which may be a secret.
Bytes FromHex(std::string_view text)
{
    Bytes bytes;
    try {
        boost::algorithm::unhex(text.begin(), text.end(), std::back_inserter(bytes));
    } catch (const boost::algorithm::hex_decode_error&) {
        throw FormatError(Format("A text of {0} characters is not pairs of hexadecimal digits", text.size()));
    }
    return bytes;
}

std::string ToBase64(ByteView bytes)
{
    // Each started group of 3 bytes takes 4 characters: 4 bytes give (4 + 2) / 3 * 4 = 8. OpenSSL
    // also writes a closing zero, which falls on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), bytes.size());
    return text;
}

Bytes FromBase64(std::string_view spaced)
{
    std::string text(spaced);
    std::erase_if(text, [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); });
    // OpenSSL reads "=" as zero bits wherever it stands, and trims some other characters from the end.
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=');
    const bool isPlain = std::all_of(text.begin(), text.end() - padding,
                                     [](uint8_t c) { return std::isalnum(c) || c == '+' || c == '/'; });

    Bytes bytes(text.size() / 4 * 3);
    // The first two tests must come before the decoding, which is more lenient. Its result counts
    // the padding as bytes, so only the sign is used.
    if (!isPlain || text.size() % 4 != 0 || EVP_DecodeBlock(bytes.data(), AsBytes(text).data(), text.size()) < 0)
        throw FormatError(Format("A text of {0} characters is not Base64", spaced.size()));
    // "TQ==" decodes to 3 bytes, of which the 2 from the padding are cut off.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

} // namespace engine::Crypto
