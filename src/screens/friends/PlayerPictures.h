#pragma once

// The pictures that other players have at their social network. Each is fetched once, however many lists show
// it; where nobody answers, again after a while.

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/Instant.h"
#include "engine/graphics/Texture.h"
#include "engine/web/Web.h"
#include "rules/Manager.h"

namespace velmora::ui {

class PlayerPictures : public Manager<PlayerPictures> {
public:
    struct Picture {
        std::shared_ptr<engine::Texture> texture;  // none when there is no such picture
        bool isLoading = true;
    };
    /// Ask again while it is loading.
    const Picture& Get(const std::string& fbId);

private:
    struct Entry {
        Picture picture;
        std::shared_ptr<engine::WebRequest> request;
        engine::Instant nextAttempt;
    };
    static void Take(Entry& entry);

    std::unordered_map<std::string, Entry> entries;
};

}  // namespace velmora::ui
