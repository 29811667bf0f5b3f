#pragma once

// Opens addresses in the player's other programs: a web page in the browser, a letter in the mail program.

#include <string>
#include <vector>

namespace engine {

/// Takes http, https and mailto addresses only, and tells whether the address was passed on. Without a
/// display nothing opens: the address is only remembered.
bool OpenLink(const std::string& address);

/// What was passed on so far, oldest first.
const std::vector<std::string>& OpenedLinks();

}  // namespace engine
