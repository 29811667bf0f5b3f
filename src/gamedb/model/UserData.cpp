#include "gamedb/model/UserData.h"

#include "device/SecureKeys.h"
#include "engine/Log.h"
#include "gamedb/RecordFields.h"

namespace velmora::transaction::db {

std::optional<std::string> UserData::ProtectedPassword() {
    if (IsPasswordLocked()) return locked.form;
    if (Password.empty()) return std::string();
    if (locked.form.empty() || locked.password != Password) {
        const auto form = SecureKeys::Instance().Protect(Password);
        if (!form) return std::nullopt;
        locked = {UserName, Password, *form};
    }
    return locked.form;
}

void UserData::Fields(BinaryFields& f) {
    const int version = f.Version(2);
    f(UserName);
    if (!f.IsReading()) {
        // If the password can't be encrypted, no file is written at all: the old one is better than one
        // without the account or with a readable password.
        const auto form = ProtectedPassword();
        if (!form) f.Fail();
        std::string text = form.value_or("");
        return f(text);
    }

    std::string stored;
    f(stored);
    locked = {};
    Password.clear();
    if (version == 1) {
        Password = stored;
    } else if (!stored.empty()) {
        const auto password = SecureKeys::Instance().Open(stored);
        if (!password) engine::LogError("The stored password can't be opened on this installation");
        Password = password.value_or("");
        locked = {UserName, Password, stored};
    }
}

void UserData::Fields(JsonFields& f) { f("userId", UserName), f("password", Password); }

}  // namespace velmora::transaction::db
