#pragma once

// One of the backend's services for the players' devices. It has database tables of its own, which it creates
// when they are missing, and registers the paths that it answers:
//
//     void Messages::Serve(Router& router) { router.Get("/v2/devmsg", this, &Messages::GetWaiting); }
//
// While a service answers a request, no other request uses the database or the services' members. The
// response is sent only once all changes are safe on the disk. Services needn't care about either, except
// that other requests have their turn while a password is hashed (Secrets.h).

#include "backend/Router.h"
#include "backend/Sqlite.h"
#include "engine/Json.h"

namespace velmora::backend {

class Service {
public:
    virtual ~Service() = default;
    virtual void Serve(Router& router) = 0;
};

}  // namespace velmora::backend
