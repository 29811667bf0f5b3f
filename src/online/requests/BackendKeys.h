#pragma once

// The keys with which the game signs some requests. The backend reads the same file, assets/BackendKeys.json,
// and checks what was signed with SigningKey. Each player has these keys, so they are no secret.

#include <string>
#include <vector>

#include "engine/Record.h"

namespace velmora {

class BackendKeys : public engine::Record {
public:
    static const BackendKeys& Instance();

    void Fields(engine::FieldList& f) { f.Required(FIELDS(SigningWord, SigningKey, TrackerKey)); }
    void Check(std::vector<std::string>& complaints) const override;

    std::string SigningWord;  // 8 letters
    std::string SigningKey;   // 32 letters and digits
    std::string TrackerKey;   // 20 letters and digits
};

}  // namespace velmora
