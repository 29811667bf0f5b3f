#pragma once

// Does nothing. The class exists only because stored scripts can contain this command.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WalletCmd : public StateCmd<WalletCmd, StateCmdType::Wallet> {
public:
    enum class WalletActionType : int32_t { AddDiamonds };

    void Fields(auto& f) { f(FIELDS(Action, Amount)); }
    void OnEnter() override { Finished(); }

    WalletActionType Action{};
    double Amount = 0;
};

}  // namespace velmora::statemachine
