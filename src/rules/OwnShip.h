#pragma once

// In an event fight the player may fly a friend's ship, and the managers then return that ship's values. Code
// that needs the player's own ship, such as shops, earnings and estimates, creates an OwnShip first. While it
// exists, the managers return the values of the player's own ship:
//
//     const OwnShip own;
//     const double dps = ...;  // of the player's own ship

namespace velmora {

class [[nodiscard]] OwnShip {
public:
    OwnShip() { ++meant; }
    ~OwnShip() { --meant; }
    OwnShip(const OwnShip&) = delete;
    OwnShip& operator=(const OwnShip&) = delete;

    /// The value of the friend's ship for that key. Null when it has none, or while an OwnShip exists.
    template <class Borrowed, class Key>
    static auto Instead(const Borrowed& borrowed, const Key& key) {
        return meant ? nullptr : borrowed.Find(key);
    }

private:
    static inline int meant = 0;
};

}  // namespace velmora
