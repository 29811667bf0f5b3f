#pragma once

// Opens addresses in the player's other programs: a web page in the browser, a message in the mail program. A
// headless game opens nothing, and only remembers the address.

#include <string>
#include <vector>

namespace engine {

/// Takes http, https and mailto addresses only, and tells whether the address was passed on.
bool OpenLink(const std::string& address);
/// Takes any address that another program has registered, such as "community://page/7". Opening it may do
/// anything, so the address must be the game's own, and never come from the network.
bool OpenAppLink(const std::string& address);

/// What was passed on so far, oldest first.
const std::vector<std::string>& OpenedLinks();

}  // namespace engine
