#pragma once

// Signs the fields of a request and its time, so that the backend can check that it comes from the game.

#include <string>

#include "engine/Time.h"
#include "engine/web/Web.h"

namespace velmora::admintool::AdminHelper {

/// The fields in alphabetical order with the time, "timestamp", among them, and the signature, "auth", behind
/// them: the body of a POST.
std::string GetSignedBody(const std::string& key, engine::WebForm fields, engine::DateTime utc);

/// The signature alone, to compare it with a received one. The fields include the timestamp.
std::string Sign(const std::string& key, engine::WebForm fields);

}  // namespace velmora::admintool::AdminHelper
