#pragma once

// The rules of the game are answered by managers: one for the ship, one for its boosts, one for research.
// There is one of each, made when it is first asked for. A test makes its own, which answers until it ends:
//
//     class ShipManager : public Manager<ShipManager> { ... };

#include <utility>

#include "engine/Ref.h"

namespace velmora {

template <class Self>
class Manager : public engine::Living {
public:
    static Self& Instance() {
        if (!current) new Self;  // lives until the process ends, whatever else ends before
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
