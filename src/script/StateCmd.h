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

/// The base class of commands that also take effect when their run is killed before it reaches them: what a
/// lesson has blocked or highlighted must not stay so.
template <class Self, StateCmdType kind, int32_t currentVersion = 1>
class AlwaysCmd : public StateCmd<Self, kind, currentVersion> {
public:
    void OnEnter() final {
        Apply();
        this->Finished();
    }
    void OnKill() final { Apply(); }

protected:
    virtual void Apply() = 0;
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
