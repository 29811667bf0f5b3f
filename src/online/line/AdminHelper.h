#pragma once

// Signs the fields of a request, so that the backend knows who wrote it and when.

#include <string>

#include "engine/Time.h"
#include "engine/web/Web.h"

namespace velmora::admintool::AdminHelper {

/// The fields in alphabetical order with the time, "timestamp", among them, and the signature, "auth", behind
/// them: the body of a POST.
std::string GetSignedBody(const std::string& key, engine::WebForm fields, engine::DateTime utc);

/// The signature alone, for whoever checks one. The fields hold the timestamp.
std::string Sign(const std::string& key, engine::WebForm fields);

}  // namespace velmora::admintool::AdminHelper
