#pragma once

// What the start of the game calls, and what isn't built yet. Each of these has the name and the operations
// of the real thing, and answers like one that has nothing to offer. Whoever builds the real one takes its
// stand-in away here; as long as both are there, the compiler says so.

#include <string>

#include "app/StartSteps.h"
#include "engine/Callback.h"

namespace velmora::standins {

template <class Self>
class StandIn : public engine::Living {
public:
    static Self& Instance() {
        static Self instance;
        return instance;
    }
    void Initialize() { Note("Initialize"); }

protected:
    static void Note(const char* operation) { StartSteps::Begin<Self>(operation); }
};

// ---- what the phone offers ----

/// The store's game service. Both sign-ins call back once, whatever came of it.
struct GooglePlayPlugin : StandIn<GooglePlayPlugin> {
    static inline bool IsInstalled = false;
    static void SignIn(const engine::Callback<>& callback) { Note("SignIn"), callback(); }
    static void SignInSilent(const engine::Callback<>& callback) { Note("SignInSilent"), callback(); }
};
struct GooglePlaySettingsManager : StandIn<GooglePlaySettingsManager> {
    static inline bool IsAutoSignIn = true;
};

struct FBManager : StandIn<FBManager> {
    void RetrieveUserData() { Note("RetrieveUserData"); }
};

// ---- the backend ----

struct NimbraFacebookService : StandIn<NimbraFacebookService> {
    void ClearAccountConflict() { Note("ClearAccountConflict"); }
};
struct NimbraGooglePlayService : StandIn<NimbraGooglePlayService> {
    void ClearAccountConflict() { Note("ClearAccountConflict"); }
};

}  // namespace velmora::standins

namespace velmora {
using namespace standins;
}
