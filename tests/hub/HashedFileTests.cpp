/*
 * Saves small contents through HashedFileUtil to a simulated disk and checks that a load returns a
 * whole content or nothing. SaveSecure keeps two copies, A and B, each with its length and digest,
 * and LoadSecure turns to the other copy when one is damaged. The fixture puts its disk into the
 * current platform before a test runs, since the utility is given names and no disk.
 */
#include <gtest/gtest.h>

#include "engine/Digests.h"
#include "gamedb/HashedFileUtil.h"
#include "support/CrashFiles.h"
#include "support/TestPlatform.h"

namespace {

using namespace velmora;
using engine::Bytes;

class HashedFileTest : public testing::Test {
protected:
    HashedFileTest() { engine::Platform::Current().files = &files; }

    // Flips the lowest bit of one byte, which keeps the file's length. With a content of 3 bytes,
    // bytes 4 to 6 are content and 7 to 22 are digest.
    void Damage(const std::string& name, size_t at) {
        Bytes bytes = *files.Read(name);
        bytes.at(at) ^= 1;
        files.Write(name, bytes);
    }

    TestPlatform platform;
    CrashFiles files;
    const Bytes old{1, 2, 3}, next{4, 5, 6, 7, 8};
};

TEST_F(HashedFileTest, ACopyIsLengthContentAndDigest) {
    // The length takes 4 bytes, lowest first; the digest is the MD5 of the content alone, 16
    // bytes. With 3 letters that makes 23.
    ASSERT_TRUE(HashedFileUtil::SaveSecure("P", engine::BytesOf("abc")));
    EXPECT_EQ(engine::HexText(*files.Read("P_A.dat")),
              "03000000"
              "616263"
              "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(files.Read("P_A.dat"), files.Read("P_B.dat"));

    // An empty save needs 20 bytes and leaves the last 3 of the former file, so the stored length
    // decides where the content ends.
    HashedFileUtil::SaveSecure("P", {});
    EXPECT_EQ(files.Size("P_A.dat"), 23u) << "a shorter save doesn't truncate the file";
    EXPECT_EQ(HashedFileUtil::LoadSecure("P"), Bytes());
}

TEST_F(HashedFileTest, ADamagedCopyIsIgnoredAndTheOtherIsRead) {
    const std::pair<const char*, Bytes> damaged[] = {
        {"empty", {}},
        {"no whole length", {3, 0, 0}},
        {"a negative length", Bytes(40, 0xff)},
        {"a length beyond the end", {0xff, 0xff, 0xff, 0x7f, 1, 2, 3}},
        {"no whole digest", Bytes(19, 0)},
        {"another digest", Bytes(20, 0)},
    };
    for (const auto& [what, bytes] : damaged) {
        files.Write("P_A.dat", bytes);
        EXPECT_EQ(HashedFileUtil::Load("P_A.dat"), std::nullopt) << what;
    }
    HashedFileUtil::SaveSecure("P", old);
    Damage("P_A.dat", 5);
    EXPECT_EQ(HashedFileUtil::LoadSecure("P"), old);
    EXPECT_EQ(files.List().size(), 2u) << "loading the good copy creates no further files";
}

TEST_F(HashedFileTest, WhatCannotBeReadIsReplacedByTheNextSave) {
    EXPECT_EQ(HashedFileUtil::LoadSecure("P"), std::nullopt);
    HashedFileUtil::SaveSecure("P", old);
    Damage("P_A.dat", 5);
    Damage("P_B.dat", 20);
    EXPECT_EQ(HashedFileUtil::LoadSecure("P"), std::nullopt);
    HashedFileUtil::SaveSecure("P", next);
    EXPECT_EQ(HashedFileUtil::LoadSecure("P"), next);
    EXPECT_EQ(files.List().size(), 2u);
}

TEST_F(HashedFileTest, ASaveThatIsInterruptedLeavesOldOrNewContent) {
    // For each kind of failure the failing step moves on by one per round, on a new disk, until a
    // save finishes before that step comes.
    for (const auto how : CrashFiles::kFailures)
        for (int step = 0, hasFailed = true; hasFailed; ++step) {
            CrashFiles disk;
            engine::Platform::Current().files = &disk;
            ASSERT_TRUE(HashedFileUtil::SaveSecure("P", old));
            disk.FailAt(step, how);
            HashedFileUtil::SaveSecure("P", next);
            hasFailed = disk.HasFailed();
            disk.Restart();
            const auto found = HashedFileUtil::LoadSecure("P");
            EXPECT_TRUE(found == old || found == next) << "failure " << int(how) << " at step " << step;
        }
}

}  // namespace
