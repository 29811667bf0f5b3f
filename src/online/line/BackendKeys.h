#pragma once

// What the game and its backend sign with. Both read the same file, assets/BackendKeys.json; whoever runs a
// backend for others writes keys of their own into it.

#include <string>
#include <vector>

#include "engine/Record.h"

namespace velmora {

class BackendKeys : public engine::Record {
public:
    static const BackendKeys& Instance();

    void Fields(engine::FieldList& f) {
        f.Required("SigningWord", SigningWord);
        f.Required("SigningKey", SigningKey);
        f.Required("TrackerKey", TrackerKey);
    }
    void Check(std::vector<std::string>& complaints) const override;

    std::string SigningWord;  // 8 letters
    std::string SigningKey;   // 32 letters and digits
    std::string TrackerKey;   // 20 letters and digits
};

}  // namespace velmora
