#pragma once

// Opens addresses in the player's other programs: a web page in the browser, a letter in the mail program.
// Without a display nothing opens: the address is only remembered.

#include <string>
#include <vector>

namespace engine {

/// Takes http, https and mailto addresses only, and tells whether the address was passed on.
bool OpenLink(const std::string& address);
/// Takes what another program has for an address, such as "community://page/7". It may do anything, so it
/// must be our own, and never one that came over the net.
bool OpenAppLink(const std::string& address);

/// What was passed on so far, oldest first.
const std::vector<std::string>& OpenedLinks();

}  // namespace engine
