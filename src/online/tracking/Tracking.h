#pragma once

// Starts all tracking: everything that sends data about this installation and how it is used. This leaves the
// device:
//
// - to the game's backend, soon after it was booked: each action, since that is how the player's game gets
//   there (online/savegame). Some of these records change nothing and only serve tracking
//   (actions/TrackingTransactions): the account's tracking id; the device's advertising id, if its owner
//   allows that; where the installation came from; which one-time packs were looked at and bought.
// - to the mediation of advertisements, at each start: the account's tracking id.
// - to the server that promotes the studio's other games, when it is asked for a film and when one was seen,
//   tapped or closed: the advertising id, this game's version and the system's. Nothing if the owner doesn't
//   allow the id.
// - to the attribution service, once at each start: this game's key there. It answers where the installation
//   came from.
// - to the social network, as it happens: that the game was started or came to the front, if the player has
//   agreed to it (device/AppEvents).
//
// A player who signs in somewhere, writes to friends or looks at their pictures sends data to those services,
// too. That is play, not tracking (online/account, online/friends, online/messages).
//
// Nothing else in this folder sends data. TrackingHub counts ads and milestones in a file on this device, but
// no library subscribes to its events. TrackingManager and UserBehaviourTracker discard all events at once:
// players haven't agreed to them.

#include "rules/Manager.h"

namespace velmora {

class Tracking : public Manager<Tracking> {
public:
    /// Called once the player has a game: at each start, and after a restore in the same process.
    void Start();
    /// Books under which id the attribution service knows this installation.
    void updateTrackingIds();

private:
    void OnAdvertiserId();
};

}  // namespace velmora
