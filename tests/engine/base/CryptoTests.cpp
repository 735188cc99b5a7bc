/*
 * Pins hashing, checksums, key derivation, encryption and the hex and Base64 forms to fixed
 * results. The cipher test also relies on the hex helpers, so a fault in them shows there too.
 * Damaged data has to raise FormatError, a key of the wrong size ArgumentError.
 */
#include "engine/base/Crypto.h"
#include "engine/base/Error.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace Crypto;

TEST(Crypto, DigestsAndKeysMatchThePublishedVectors)
{
    EXPECT_EQ(ToHex(Md5({})), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(ToHex(Sha1(AsBytes("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Crc32(AsBytes("123456789")), 0xCBF43926);
    EXPECT_EQ(ToHex(DeriveKey("password", AsBytes("salt"), 2, 20)), "ea600e44311f192490414fa62d3027f05da0c066");
}

TEST(Crypto, AesPadsAndRefusesDamagedData)
{
    const Bytes key = FromHex("603deb1015ca71be2b73aef0857d77811f352c073b6108d72d9810a30914dff4");
    const Bytes start = FromHex("000102030405060708090A0B0C0D0E0F");
    const Bytes plain = FromHex("6bc1bee22e409f96e93d7e117393172a");
    const Bytes cipher = Encrypt(plain, key, start);

    EXPECT_THAT(ToHex(cipher), testing::StartsWith("f58c4c04d6e5f1ba779eabfb5f7bfbd6"));
    EXPECT_EQ(Decrypt(cipher, key, start), plain);
    EXPECT_EQ(Decrypt(Encrypt({}, key, start), key, start), Bytes());
    // The 16 plain bytes grow to 32 with padding. Cutting to 16 loses the padding block, and the
    // last plain byte, 0x2a or 42, cannot be a padding length; 31 bytes are not whole blocks.
    for (size_t length : {0, 16, 31})
        EXPECT_THROW(Decrypt(ByteView(cipher).first(length), key, start), FormatError) << length;
    EXPECT_THROW(Encrypt(plain, start, start), ArgumentError);
}

TEST(Crypto, TextFormsReadBackAndRefuseAnythingElse)
{
    // The byte 0xFF splits into the six-bit values 63 and 48, written '/' and 'w', and two pads
    // fill the group.
    for (const auto& [plain, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo\xFF", "Zm9v/w=="}}) {
        EXPECT_EQ(ToBase64(AsBytes(plain)), text);
        EXPECT_EQ(AsText(FromBase64(text)), plain);
    }
    EXPECT_EQ(AsText(FromBase64("Zm\r\n9v\n")), "foo");
    for (const char* text : {"Zg", "Z===", "====", "Zg==Zg==", "Zm9v----", "="})
        EXPECT_THROW(FromBase64(text), FormatError) << text;
    for (const char* text : {"abc", "0g"})
        EXPECT_THROW(FromHex(text), FormatError) << text;
}

} // namespace
} // namespace engine
