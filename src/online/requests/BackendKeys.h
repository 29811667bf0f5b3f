#pragma once

// The keys with which the game signs requests and the backend checks them. Both read the same file,
// assets/BackendKeys.json; whoever runs a backend for many players should put new keys into it.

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
