#pragma once

// News for all players: a screen that the game downloads. An author publishes it from a folder that is laid
// out like assets/, and whose name becomes the broadcast's name. Besides the screen, the folder holds
//
//     broadcast.json    { "screen": "News", "platform": "android", "from": "1.5.0", "to": "1.6.9" }
//
// where only "screen" is required. Publishing the folder again replaces the broadcast, and players who have
// seen the old one are shown the new one, too.

#include <optional>
#include <string>

#include "backend/Service.h"

namespace velmora::backend {

class Broadcasts : public Service {
public:
    Broadcasts(Database& database, const std::string& publicFolder);

    void Serve(Router& router) override;
    /// A sentence about what is wrong with the folder; none when it is published.
    std::optional<std::string> Publish(const std::string& folder);

private:
    Answer GetBroadcasts(const Form& form);

    Database& database;
    std::string publicFolder;
};

}  // namespace velmora::backend
