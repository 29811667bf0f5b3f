/*
 * Compares the digests and Base64 with known results, since other systems must compute the same
 * values.
 */
#include "engine/Digests.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Digests, GiveThePublishedValues) {
    EXPECT_EQ(HexText(Md5(BytesOf("abc"))), "900150983cd24fb0d6963f7d28e17f72");
    // Empty input must work too, as it consists of padding alone.
    EXPECT_EQ(HexText(Md5({})), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(HexText(Sha1(BytesOf("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(HexText(Sha256(BytesOf("abc"))),
              "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(HexText(HmacSha256(BytesOf("Jefe"), BytesOf("what do ya want for nothing?"))),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(Crc32(BytesOf("123456789")), 0xcbf43926u);
}

TEST(Digests, Base64ReadsBackAndRefusesTheRest) {
    // Lengths 0 to 4 cover each remainder of a division by three, and so each form of padding.
    for (const char* text : {"", "f", "fo", "foo", "foob"}) {
        const auto read = FromBase64(Base64(BytesOf(text)));
        ASSERT_TRUE(read) << text;
        EXPECT_EQ(std::string(read->begin(), read->end()), text);
    }
    EXPECT_EQ(Base64(BytesOf("fo")), "Zm8=");
    // Reading is strict: missing or misplaced padding, white space and foreign characters make the
    // whole text invalid.
    for (const char* text : {"Zm8", "Zm8=\n", "Z=8=", "Zm9v*AAA", "====", " Zm9", "Zm9v----"})
        EXPECT_FALSE(FromBase64(text)) << text;
}

}  // namespace
}  // namespace engine
