#pragma once

// Advertises the studio's other games to the players. An author publishes a promotion from a folder:
//
//     promotion.json    { "title", "subTitle", "header", "buttonText", "installLink", "bgColor", "game" }
//     film.mp4, icon.png
//
// "game" is the promoted game's id: its own players don't see the promotion. Each device gets the promotion
// that it has shown least often, and none again that its player has tapped.

#include <optional>
#include <string>

#include "backend/Service.h"

namespace velmora::backend {

class Promotions : public Service {
public:
    /// Films and icons are copied to the public folder, which Router serves to everybody.
    Promotions(Database& database, const std::string& publicFolder);

    void Serve(Router& router) override;
    /// A sentence about what is wrong with the folder; none when it is published.
    std::optional<std::string> Publish(const std::string& folder);

private:
    Answer GetAd(const Form& form);
    Answer Track(const Form& form);

    Database& database;
    std::string publicFolder;
};

}  // namespace velmora::backend
