#pragma once

// One run of a script, with commands of its own. It enters one command after another, jumps to labels, and
// moves one object: an enemy, a chest, or the gun whose firing it scripts. Groups that it starts beside
// itself run on their own; it is over when the script and all of them are.
//
//     run = MiniStateMachine::Create(Commands.Clone());
//     run->Context().SetGameObject(Owner(), true, true);
//     run->CommandCompleted.Add<&Gun::OnScriptEnded>(this);
//     run->Activate();
//
// Any call can end the run, and its owner may drop it at once: it keeps itself until the call returns.

#include <memory>
#include <string>
#include <vector>

#include "script/IStateCmd.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

class CommandGroupHandler;

class MiniStateMachine : public engine::Living, public std::enable_shared_from_this<MiniStateMachine> {
public:
    static std::shared_ptr<MiniStateMachine> Create(std::vector<std::unique_ptr<IStateCmd>> commands) {
        return std::shared_ptr<MiniStateMachine>(new MiniStateMachine(std::move(commands)));
    }
    ~MiniStateMachine() override;

    /// Once: the run has ended, and so have all groups that it had started.
    engine::Event<MiniStateMachine&> CommandCompleted;

    StateMachineContext& Context() { return context; }
    /// Enters the first command. Places in the script are seen from the anchor; without one, in the world.
    void Activate(engine::Object* anchor = nullptr);
    void Update(float deltaTime);
    /// Its object, and those of the groups that it started.
    void MakeInvincible(bool invincible);
    /// Ends the script and its groups. Its ship fades out before the run is over.
    void Kill();

private:
    struct SubCmdGroupInfo {
        std::string Id;
        std::unique_ptr<CommandGroupHandler> Handler;
        bool DestroyChilds;
    };

    explicit MiniStateMachine(std::vector<std::unique_ptr<IStateCmd>> commands);

    void triggerNextState(int next);
    void onFinished() { triggerNextState(stateIdx + 1); }
    void onJumpSignal(const std::string& label);
    void EnterCommands();
    void EndOfScript();
    void StopStateMachine();
    void SignalCompletion();

    void onNewSubCommandGroup(const std::string& id, const WeakCommandGroupReference& group,
                              bool destroyChilds);
    bool checkSubGroupState(const std::string& id) const;
    void onSubCommandGroupCompleted(CommandGroupHandler& handler);
    void KillSubGroups(std::vector<SubCmdGroupInfo> groups);
    void onContextObjectDestroyedExternally();

    bool IsInScript(int index) const { return index >= 0 && index < static_cast<int>(commands.size()); }

    int stateIdx = -1;  // -1 before and after the script
    std::vector<std::unique_ptr<IStateCmd>> commands;
    StateMachineContext context;
    bool activated = false;
    bool wasKilled = false;
    bool isOver = false;
    bool isEntering = false;  // a command's OnEnter is under way, and the next one waits for its end
    bool hasMoved = false;    // stateIdx is a command that wasn't entered yet
    bool hasWarned = false;
    std::vector<SubCmdGroupInfo> referencedCommandGroups;
};

}  // namespace velmora::statemachine
