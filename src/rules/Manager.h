#pragma once

// The base of the managers that hold the game's rules: one for the ship, one for its boosts, one for
// research. Each is a singleton, created at its first use. A test can create its own instance, which
// Instance() returns until it is destroyed:
//
//     class ShipManager : public Manager<ShipManager> { ... };

#include <utility>

#include "engine/Ref.h"

namespace velmora {

template <class Self>
class Manager : public engine::Living {
public:
    static Self& Instance() {
        if (!current) new Self;  // never deleted, so other objects can use it in their destructors
        return static_cast<Self&>(*current);
    }
    Manager(const Manager&) = delete;
    Manager& operator=(const Manager&) = delete;

protected:
    Manager() : outer(std::exchange(current, this)) {}
    ~Manager() override { current = outer; }

private:
    static inline Manager* current = nullptr;
    Manager* outer;
};

}  // namespace velmora
