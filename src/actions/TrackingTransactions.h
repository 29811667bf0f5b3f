#pragma once

// What the backend is told about the installation and its use. These records travel with the player's
// actions, so they arrive in order and survive a restart. Only the account's tracking id is kept in the
// database. All that leaves the device about a player: online/tracking/Tracking.h

#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// A record that changes nothing here.
template <class Self>
class MessageToBackend : public TransactionOf<Self> {
public:
    void Apply(TransactionDB&, bool) override {}
};

/// The device's advertising id.
class TrackAdIdTransaction : public MessageToBackend<TrackAdIdTransaction> {
public:
    explicit TrackAdIdTransaction(NullableText id = {}) : id(std::move(id)) {}
    void Fields(auto& f) { f("id", id); }

private:
    NullableText id;
};

/// The id that the install-attribution service gave the device.
class TrackAppsFlyerIdTransaction : public MessageToBackend<TrackAppsFlyerIdTransaction> {
public:
    explicit TrackAppsFlyerIdTransaction(NullableText id = {}) : id(std::move(id)) {}
    void Fields(auto& f) { f("id", id); }

private:
    NullableText id;
};

/// The account's own tracking id: "ID_" and 32 hexadecimal digits.
class TrackPlayerIdTransaction : public TransactionOf<TrackPlayerIdTransaction> {
public:
    explicit TrackPlayerIdTransaction(NullableText id = {}) : id(std::move(id)) {}
    void Fields(auto& f) { f("id", id); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText id;
};

/// Where the installation came from, as that provider tells it.
class AttributionTransaction_v2 : public MessageToBackend<AttributionTransaction_v2> {
public:
    explicit AttributionTransaction_v2(NullableText provider = {}, NullableText attributionData = {})
        : provider(std::move(provider)), attributionData(std::move(attributionData)) {}
    void Fields(auto& f) { f("pr", provider), f("da", attributionData); }

private:
    NullableText provider, attributionData;
};

/// Only read from old records.
class AttributionTransaction : public MessageToBackend<AttributionTransaction> {
public:
    explicit AttributionTransaction(NullableText attributionData = {})
        : attributionData(std::move(attributionData)) {}
    void Fields(auto& f) { f("da", attributionData); }

private:
    NullableText attributionData;
};

/// A one-time pack was looked at ("view_...") or bought ("purchased_...").
class CustomTrackingTransaction : public MessageToBackend<CustomTrackingTransaction> {
public:
    explicit CustomTrackingTransaction(NullableText id = {}, float value = 0)
        : id(std::move(id)), value(value) {}
    void Fields(auto& f) { f("id", id), f("va", value); }

private:
    NullableText id;
    float value;
};

/// Only read from old records.
class UserBehaviourTransaction : public MessageToBackend<UserBehaviourTransaction> {
public:
    explicit UserBehaviourTransaction(NullableText payload = {}) : payload(std::move(payload)) {}
    void Fields(auto& f) { f("pa", payload); }

private:
    NullableText payload;
};

}  // namespace velmora::transaction
