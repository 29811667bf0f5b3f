#pragma once

// One of the things that the backend does for the players' devices. It has tables of its own, which it makes
// when they are missing, and names the paths that it answers:
//
//     void Messages::Serve(Line& line) { line.Get("/v2/devmsg", this, &Messages::GetWaiting); }
//
// Each answer has the database, and all that the services remember, to itself, and leaves only when what it
// tells is safe on the disk. Services needn't think of either.

#include "backend/Line.h"
#include "backend/Sqlite.h"
#include "engine/Json.h"

namespace velmora::backend {

class Service {
public:
    virtual ~Service() = default;
    virtual void Serve(Line& line) = 0;
};

}  // namespace velmora::backend
