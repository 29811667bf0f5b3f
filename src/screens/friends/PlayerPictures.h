#pragma once

// Loads and caches the pictures that other players have in the social network. Each is requested only once,
// however many lists show it, and again after a while if the server doesn't answer.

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
    /// Starts the request if necessary. Call this again until the picture is no longer loading.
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
