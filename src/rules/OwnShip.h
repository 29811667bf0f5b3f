#pragma once

// In an event's fight a friend's ship may fly, and the fight asks for that one's strength. Whoever sells,
// earns or plans something for the player means their own, and says so first:
//
//     const OwnShip own;
//     const double dps = ...;  // of the ship at home

namespace velmora {

class [[nodiscard]] OwnShip {
public:
    OwnShip() { ++meant; }
    ~OwnShip() { --meant; }
    OwnShip(const OwnShip&) = delete;
    OwnShip& operator=(const OwnShip&) = delete;

    /// What a friend's ship has instead, by the part or value; none where the player's own counts.
    template <class Borrowed, class Key>
    static auto Instead(const Borrowed& borrowed, const Key& key) {
        return meant ? nullptr : borrowed.Find(key);
    }

private:
    static inline int meant = 0;
};

}  // namespace velmora
