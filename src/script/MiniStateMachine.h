#pragma once

// One run of a script, with its own copies of the commands. It enters one command after another, jumps to
// labels, and controls one object: an enemy, a chest, or a gun. Groups that the script starts run in
// parallel; the run has ended when the script and all of these groups have.
//
//     run = MiniStateMachine::Create(Commands.Clone());
//     run->Context().SetGameObject(Owner(), true, true);
//     run->CommandCompleted.Add<&Gun::OnScriptEnded>(this);
//     run->Activate();
//
// Any call can end the run, whose owner may then release it within CommandCompleted. So each method holds a
// shared_ptr to the run until it returns.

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

    /// Raised once, when the script and all groups that it has started have ended.
    engine::Event<MiniStateMachine&> CommandCompleted;

    StateMachineContext& Context() { return context; }
    /// Enters the first command. Positions in the script are relative to the anchor; without one, they are
    /// world positions.
    void Activate(engine::Object* anchor = nullptr);
    void Update(float deltaTime);
    /// Applies to the script's object and to the groups that it has started.
    void MakeInvincible(bool invincible);
    /// Ends the script and its groups. CommandCompleted follows when the script's ship has faded out.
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

    bool IsRunning() const { return stateIdx >= 0; }
    bool IsInScript(int index) const { return index >= 0 && index < static_cast<int>(commands.size()); }

    int stateIdx = -1;  // -1 before and after the script
    std::vector<std::unique_ptr<IStateCmd>> commands;
    StateMachineContext context;
    bool wasKilled = false;
    bool isOver = false;
    bool isEntering = false;  // during a command's OnEnter; the next command is entered after it
    bool hasMoved = false;    // the command at stateIdx hasn't been entered yet
    bool hasWarned = false;
    std::vector<SubCmdGroupInfo> referencedCommandGroups;
};

}  // namespace velmora::statemachine
