#pragma once

// Other games of ours that the players hear of. An author publishes one from a folder:
//
//     promotion.json    { "title", "subTitle", "header", "buttonText", "installLink", "bgColor", "game" }
//     film.mp4, icon.png
//
// "game" is that game's own code: its players don't need to hear of it. Each device sees the one that it has
// seen the least, and none again that its player has followed.

#include <optional>
#include <string>

#include "backend/Service.h"

namespace velmora::backend {

class Promotions : public Service {
public:
    /// Its files lie in a folder that the line gives to everybody.
    Promotions(Database& database, const std::string& publicFolder);

    void Serve(Line& line) override;
    /// A sentence about what is wrong with the folder; none when it is published.
    std::optional<std::string> Publish(const std::string& folder);

private:
    Answer GetAd(const Form& form);
    Answer Track(const Form& form);

    Database& database;
    std::string publicFolder;
};

}  // namespace velmora::backend
