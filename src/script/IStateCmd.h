#pragma once

// One step of a script: wait, fly along a curve, fire, show a tutorial. A script is authored as a list of
// them; each run works on copies of its own, so what a command remembers while it runs belongs to that run
// alone.
//
// A command says that it is done by raising Finished, at once in OnEnter or later. What follows happens
// within that call and may end the run, so a command touches nothing of its own after it.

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
    /// The run's context, which outlives the command. Called before OnEnter.
    virtual void SetContext(StateMachineContext& context) { (void)context; }
    virtual void OnEnter() = 0;
    /// Each frame while it is the current one, with the run's own time.
    virtual void OnUpdate(float deltaTime) { (void)deltaTime; }
    /// The run is being killed. Also called for commands that were never reached: whoever locks something and
    /// unlocks it later must not leave it locked.
    virtual void OnKill() {}

    /// A record that starts with the command's kind.
    virtual SerializableData Serialize() const = 0;
    /// The kind was read already.
    virtual void Deserialize(SerializableData& record) = 0;
    /// The same command for another run. Only commands that never ran are cloned.
    virtual std::unique_ptr<IStateCmd> Clone() const = 0;

    /// Says what can't work in that script; empty when all is well. Asked by the content check only.
    virtual std::string FindFault(const StateCmdList& script) const {
        (void)script;
        return {};
    }
    int authoredLine = 0;
};

}  // namespace velmora::statemachine
