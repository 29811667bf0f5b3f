/*
 * Covers how an account is saved with an encrypted password, and how the encryption key survives
 * damage. UserData is turned into bytes by Saved and read back by Load, while SecureKeys encrypts
 * and decrypts the password with a key kept in two files. The tests delete, damage or block these
 * files in the file store of their TestPlatform and check that no password is lost or written in
 * readable form. The fixture records the log for the whole test and looks for the password in it
 * at the end.
 */
#include "gamedb/model/UserData.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "Bytes.h"
#include "device/SecureKeys.h"
#include "engine/Log.h"
#include "gamedb/TransactionDB.h"
#include "support/TestPlatform.h"

using engine::Bytes;
using velmora::DesktopSecureKeys;
using velmora::transaction::db::UserData;

namespace {

// To take the key away a test has to deal with both files, since either one is enough to restore
// the other.
constexpr const char* kKeyFiles[] = {DesktopSecureKeys::kKeyFile, DesktopSecureKeys::kSecondFile};

// The bytes may contain zeros, so the view is made with their size and not as a C string.
bool Contains(const Bytes& bytes, std::string_view text) {
    return std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()).find(text) !=
           std::string_view::npos;
}

class UserDataTest : public testing::Test {
protected:
    TestPlatform platform;
    engine::LogRecorder log;
    UserData user;

    // The members still exist while this body runs, so the recorder holds everything logged during
    // the test.
    ~UserDataTest() override { EXPECT_FALSE(log.Has("s3cret")); }
    // The key file exists once this returns, which the tests that read, copy or damage it rely on.
    Bytes SavedAccount() {
        user.UserName = "u1";
        user.Password = "s3cret";
        return Saved(user);
    }
};

TEST_F(UserDataTest, PasswordsAreSavedEncrypted) {
    const Bytes saved = SavedAccount();
    EXPECT_FALSE(Contains(saved, "s3cret"));
    struct stat file;
    ASSERT_EQ(stat(platform.files.PathOf(DesktopSecureKeys::kKeyFile).c_str(), &file), 0);
    // The mask removes the bits for the file type. What remains lets only the owner read and write
    // the key.
    EXPECT_EQ(file.st_mode & 0777, 0600u);

    UserData again;
    EXPECT_TRUE(Load(again, saved));
    EXPECT_EQ(again.Password, "s3cret");
    // Protect gives another text each time, so equal bytes prove that the loaded text was kept and
    // not encrypted again.
    EXPECT_EQ(Saved(again), saved) << "an unchanged password is written unchanged";
    again.Password = "other";
    EXPECT_NE(Saved(again), saved);

    UserData nobody;
    EXPECT_EQ(Saved(nobody), Made(2, "", "")) << "an empty password isn't encrypted";
}

TEST_F(UserDataTest, AReadablePasswordOfAnOldFileIsSavedEncrypted) {
    EXPECT_TRUE(Load(user, Made(1, "u1", "s3cret")));
    EXPECT_EQ(user.Password, "s3cret");
    const Bytes saved = Saved(user);
    // The file was read in format 1, with a readable password, and is written in format 2.
    EXPECT_EQ(saved[0], 2);
    EXPECT_FALSE(Contains(saved, "s3cret"));
    EXPECT_TRUE(Load(user, saved));
    EXPECT_EQ(user.Password, "s3cret");
}

TEST_F(UserDataTest, APasswordThatCantBeDecryptedIsKeptUntilReplaced) {
    const Bytes saved = SavedAccount();
    // Kept in memory so that the key can be put back after both files are gone.
    const auto key = platform.files.Read(DesktopSecureKeys::kKeyFile);
    for (const char* file : kKeyFiles) platform.files.Delete(file);
    velmora::SecureKeys::Instance().Protect("something else");  // makes another key

    EXPECT_TRUE(Load(user, saved)) << "loading succeeds although the password can't be decrypted";
    EXPECT_EQ(user.UserName, "u1");
    EXPECT_EQ(user.Password, "");
    EXPECT_TRUE(user.IsPasswordLocked());
    // The text that can't be opened is written back as it was; saving an empty password here would
    // lose the real one for good.
    EXPECT_EQ(Saved(user), saved);

    UserData later;
    // Only the first of the two files gets its old content back, and this is enough to open the
    // text.
    platform.files.Write(DesktopSecureKeys::kKeyFile, *key);
    EXPECT_TRUE(Load(later, Saved(user)));
    EXPECT_EQ(later.Password, "s3cret") << "the password can be read again once its key is back";

    // A new password ends the locked state and replaces the kept text at the next save.
    user.Password = "new";
    EXPECT_FALSE(user.IsPasswordLocked());
    EXPECT_TRUE(Load(later, Saved(user)));
    EXPECT_EQ(later.Password, "new");
}

TEST_F(UserDataTest, ChangedOrShortenedTextsDontOpen) {
    velmora::SecureKeys& keys = velmora::SecureKeys::Instance();
    const std::string text = *keys.Protect("s3cret!!");
    EXPECT_EQ(keys.Open(text), "s3cret!!");
    EXPECT_NE(keys.Protect("s3cret!!"), text) << "the same secret is encrypted differently each time";
    // Changes each character once and cuts the text at each length from empty to one short. Open
    // must answer with nullopt and never with a wrong secret.
    for (size_t i = 0; i < text.size(); ++i) {
        std::string changed = text;
        // A character that is already '0' becomes '1', so the text really differs in each round.
        changed[i] = changed[i] == '0' ? '1' : '0';
        EXPECT_EQ(keys.Open(changed), std::nullopt) << i;
        EXPECT_EQ(keys.Open(text.substr(0, i)), std::nullopt) << i;
    }
}

TEST_F(UserDataTest, WithoutAKeyTheOldFilesStay) {
    velmora::transaction::TransactionDB db("LIVE");
    // There is no password yet, so this save works without a key and leaves a file to compare
    // with.
    ASSERT_TRUE(db.Save());
    const auto before = platform.files.Read("LIVEa.db");
    // A key is first written to a temporary file. A folder of that name prevents this.
    for (const char* file : kKeyFiles) platform.files.Write(std::string(file) + ".new/x", Bytes{1});
    db.User.Password = "s3cret";
    // The password can't be encrypted without a key, so the whole save fails and the earlier file
    // stays as it was.
    EXPECT_FALSE(db.Save());
    EXPECT_EQ(platform.files.Read("LIVEa.db"), before);
}

TEST_F(UserDataTest, BrokenKeysAreKeptAside) {
    platform.files.Write(DesktopSecureKeys::kKeyFile, Bytes{1, 2, 3});
    // Three bytes are no usable key. Protect makes a new one and moves the old file aside under
    // another name.
    const std::string text = *velmora::SecureKeys::Instance().Protect("s3cret");
    EXPECT_EQ(velmora::SecureKeys::Instance().Open(text), "s3cret");
    EXPECT_EQ(platform.files.Read(std::string(DesktopSecureKeys::kKeyFile) + ".damaged-1"), (Bytes{1, 2, 3}));
}

TEST_F(UserDataTest, OneDamagedKeyLosesNoAccount) {
    const Bytes saved = SavedAccount();
    const Bytes key = platform.files.Read(DesktopSecureKeys::kKeyFile).value();
    Bytes changed = key;
    changed[9] ^= 1;
    // Damages one file at a time in three ways: a flipped bit, no content, and nine bytes of the
    // wrong content. Each round needs both files whole at its start, which the last check of the
    // round before has shown.
    for (const char* file : kKeyFiles)
        for (const Bytes& damaged : {changed, Bytes{}, Bytes(9, 1)}) {
            ASSERT_TRUE(platform.files.Write(file, damaged));
            EXPECT_TRUE(Load(user, saved));
            EXPECT_EQ(user.Password, "s3cret") << file;
            for (const char* each : kKeyFiles)
                EXPECT_EQ(platform.files.Read(each), key)
                    << "the damaged key file is restored from the other one";
        }
}

TEST_F(UserDataTest, ThePartitionBringsTheAccount) {
    EXPECT_TRUE(user.ReadPartition(*engine::Json::Parse(R"({"userId": "u2", "password": "s3cret"})")));
    EXPECT_EQ(user.UserName, "u2");
    EXPECT_EQ(user.Password, "s3cret");
}

}  // namespace
