#pragma once

// The player's account at the backend. The password is known while the game runs, but it lies on disk in a
// form that only this installation can open.

#include <optional>
#include <string>

#include "gamedb/DatabasePart.h"

namespace velmora::transaction::db {

class UserData : public DatabasePart {
public:
    std::string UserName;
    std::string Password;

    /// There is a stored password, but this installation can't open it: its key is lost, or the files were
    /// made elsewhere. It stays on disk unchanged until another password is set.
    bool IsPasswordLocked() const {
        return Password.empty() && !locked.form.empty() && locked.user == UserName;
    }

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;

private:
    /// A password in its protected form, kept so that an unchanged one is written unchanged.
    struct Locked {
        std::string user, password, form;
    };
    /// None when the password can't be encrypted.
    std::optional<std::string> ProtectedPassword();

    Locked locked;
};

}  // namespace velmora::transaction::db
