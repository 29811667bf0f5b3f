#pragma once

// Tells the players' games of the newest version that they can get.

#include <string>

#include "backend/Service.h"

namespace velmora::backend {

struct PublishedVersion {
    std::string version, link;
};

class NewestVersion : public Service {
public:
    explicit NewestVersion(PublishedVersion published) : published(std::move(published)) {}
    void Serve(Router& router) override { router.Post("/v2/appversion", this, {{"", &NewestVersion::Get}}); }

private:
    Answer Get(const Form&) {
        return engine::Json::Object({{"version", published.version}, {"link", published.link}});
    }

    const PublishedVersion published;
};

}  // namespace velmora::backend
