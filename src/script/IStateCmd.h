#pragma once

// One step of a script: wait, fly along a curve, fire, show a tutorial. A script is authored as a list of
// commands. Each run gets its own copies, so a command can keep the state of its run in members.
//
// A command raises Finished when it is done, in OnEnter or later. The next commands may run within that call
// and end the run, which can destroy this command. So a command must not access its members after raising
// Finished.

#include <memory>

#include "core/SerializableData.h"
#include "engine/Callback.h"
#include "engine/Kinds.h"
#include "script/StateCmdType.h"

namespace velmora::statemachine {

class StateCmdList;
class StateMachineContext;

class IStateCmd : public engine::Living {
public:
    static constexpr const char* kKindWord = "command";

    engine::Event<> Finished;

    virtual StateCmdType Type() const = 0;
    /// The run's context. Called before OnEnter and OnKill.
    void SetContext(StateMachineContext& given) { context = &given; }
    virtual void OnEnter() = 0;
    /// Called in each frame while this is the current command, with the time passed for the run.
    virtual void OnUpdate(float deltaTime) { (void)deltaTime; }
    /// The run is being killed. Also called for the commands that the run hasn't reached, so that for example
    /// a later UnblockButtons still unblocks what an earlier command has blocked.
    virtual void OnKill() {}

    /// Returns a record that starts with the command's type.
    virtual SerializableData Serialize() const = 0;
    /// Reads the record after the type, which the caller has read already.
    virtual void Deserialize(SerializableData& record) = 0;
    /// A copy of the command for another run. Only called on authored commands, which never run themselves.
    virtual std::unique_ptr<IStateCmd> Clone() const = 0;

    /// Describes a mistake in the authored script; empty when there is none. Only called by the content
    /// check.
    virtual std::string FindFault(const StateCmdList& script) const {
        (void)script;
        return {};
    }
    int authoredLine = 0;

protected:
    StateMachineContext* context = nullptr;  // of the run that owns this command
};

}  // namespace velmora::statemachine
