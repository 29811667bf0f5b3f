#pragma once

// What a message from the developers can do. Most actions add something to the one record that the message is
// booked with; two of them act at once.

#include <memory>
#include <string>

#include "actions/DevMsgTransactions.h"

namespace velmora::DevMsg {

/// Part of the protocol with the backend: the names and numbers must never change.
enum class DevMsgType : int32_t {
    GiveDiamonds,
    GiveDarkMatter,
    GiveItems,
    ResetObjectives,
    GivePremiumBoost,
    GiveEnergy,
    RestoreGameDB,
};

class IDevMsg {
public:
    virtual ~IDevMsg() = default;
    virtual DevMsgType Type() const = 0;
    virtual void Apply(transaction::DevMsgTransaction_v3& transaction) = 0;
    /// False when the payload doesn't belong to this kind of action. Then it must not be applied.
    virtual bool FromJson(const std::string& payload) = 0;
    virtual std::string GetJson() const = 0;
};

namespace DevMsgRegistry {

/// An action of that name, or of that number; none when there is no such kind.
std::unique_ptr<IDevMsg> Get(const std::string& type);

}  // namespace DevMsgRegistry
}  // namespace velmora::DevMsg
