#pragma once

// The base class of all commands. A new command lists its values in Fields and registers itself in its .cpp;
// scripts can then use it by name. See WaitForNextFrameCmd for the shortest example.
//
//     class WaitCmd : public StateCmd<WaitCmd, StateCmdType::Wait> { ... };
//     REGISTER_COMMAND(WaitCmd);

#include "core/StoredKind.h"
#include "script/IStateCmd.h"

namespace velmora::statemachine {

template <class Self, StateCmdType kind, int32_t currentVersion = 1>
class StateCmd : public StoredKind<Self, IStateCmd, kind, currentVersion> {
public:
    static constexpr StateCmdType kType = kind;

    StateCmdType Type() const override { return kind; }
    void Fields(auto&) {}
};

/// Creates a command with default values; null for an unknown type.
std::unique_ptr<IStateCmd> lookupStateCmd(StateCmdType kind);

template <class Command>
struct CommandRegistration {
    CommandRegistration() {
        engine::Kinds<IStateCmd>::Add<Command>(std::string(engine::EnumName(Command::kType)));
    }
};

#define REGISTER_COMMAND(Class) \
    static const ::velmora::statemachine::CommandRegistration<Class> ENGINE_REGISTER_NAME(__COUNTER__)

}  // namespace velmora::statemachine
