#pragma once

// Reads and checks the JSON files that people write by hand, such as broadcasts and promotions, and publishes
// files for all players.

#include <optional>
#include <string>

#include "engine/Json.h"

namespace velmora::backend {

/// None, with a sentence about the fault, when the file can't be read.
std::optional<engine::Json> ReadAuthored(const std::string& folder, const std::string& file,
                                         std::string& fault);
/// The first member that the example doesn't have, or has with another type: the backend would ignore it.
std::optional<engine::Json::Fault> FindOddField(const engine::Json& object, const engine::Json& example);
/// "news.json, line 3: what is wrong there".
std::string Sentence(const std::string& file, const engine::Json::Fault& fault);
/// Writes a file that everybody may fetch. Its folder is made when it is missing.
bool PublishFile(const std::string& path, std::string_view content);

}  // namespace velmora::backend
