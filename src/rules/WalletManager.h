#pragma once

// What the player can spend.

#include "rules/Manager.h"

namespace velmora {

class WalletManager : public Manager<WalletManager> {
public:
    double DarkMatter() const;
};

}  // namespace velmora
