/*
 * Runs the commands of one script by moving stateIdx through them. A command's Finished event or a
 * jump signal leads to triggerNextState, which sets the new index; the loop in EnterCommands then
 * enters commands until one of them waits. The script stops at its end, when its object is
 * destroyed, or by Kill. Each of these paths calls SignalCompletion, which raises CommandCompleted
 * only once the groups in referencedCommandGroups are gone too.
 */
#include "script/MiniStateMachine.h"

#include <algorithm>

#include "engine/Log.h"
#include "script/CommandGroupHandler.h"
#include "script/commands/LabelCmd.h"

namespace velmora::statemachine {

MiniStateMachine::MiniStateMachine(std::vector<std::unique_ptr<IStateCmd>> commands)
    : commands(std::move(commands)) {}

MiniStateMachine::~MiniStateMachine() = default;

void MiniStateMachine::Activate(engine::Object* anchor) {
    // A run killed before its start has already raised CommandCompleted and must not begin
    // afterwards.
    if (wasKilled) return;
    const auto kept = shared_from_this();
    context.JumpSignal.Add<&MiniStateMachine::onJumpSignal>(this);
    context.NewSubCommandGroup.Add<&MiniStateMachine::onNewSubCommandGroup>(this);
    context.SetCheckSubGroupDelegate([this](const std::string& id) { return checkSubGroupState(id); });
    context.SetTransform(anchor);
    context.ObjectDestroyedExternally.Add<&MiniStateMachine::onContextObjectDestroyedExternally>(this);
    stateIdx = 0;
    hasMoved = true;
    EnterCommands();
}

void MiniStateMachine::Update(float deltaTime) {
    if (!IsRunning()) return;
    const auto kept = shared_from_this();
    // Still set here only if EnterCommands stopped at its limit. The command at stateIdx hasn't
    // been entered then, so it must not get OnUpdate yet.
    if (hasMoved)
        EnterCommands();
    else
        commands[static_cast<size_t>(stateIdx)]->OnUpdate(deltaTime);
}

// ---- from command to command ----

void MiniStateMachine::onJumpSignal(const std::string& label) {
    int next = stateIdx + 1;  // without such a label, go on with the next command
    for (int i = 0; i < static_cast<int>(commands.size()); ++i) {
        const auto* command = dynamic_cast<const LabelCmd*>(commands[static_cast<size_t>(i)].get());
        if (command && command->Label == label) next = i;  // the last one of that name counts
    }
    triggerNextState(next);
}

void MiniStateMachine::triggerNextState(int next) {
    // After the end stateIdx is -1, so a late signal asking for stateIdx + 1 would restart the
    // script at 0. A killed script may still count as running while its ship fades out, but must
    // not advance.
    if (!IsRunning() || wasKilled) return;
    // Stop listening to the command that is left. Otherwise, after a jump from 5 to 2, its late
    // Finished would move the script on to 3.
    if (IsInScript(stateIdx))
        commands[static_cast<size_t>(stateIdx)]->Finished.Remove<&MiniStateMachine::onFinished>(this);
    stateIdx = next;
    hasMoved = true;
    if (!isEntering) EnterCommands();
}

void MiniStateMachine::EnterCommands() {
    constexpr int mostInOneFrame = 1000;
    const auto kept = shared_from_this();
    isEntering = true;
    // A command that finishes within OnEnter only sets hasMoved again, so a long row of such
    // commands doesn't recurse. The limit is tested before hasMoved is cleared, which leaves the
    // flag set for the next Update. A loop of two such commands makes 500 rounds per frame.
    for (int i = 0; i < mostInOneFrame && IsRunning() && std::exchange(hasMoved, false); ++i) {
        if (!IsInScript(stateIdx)) {
            EndOfScript();
            break;
        }
        IStateCmd& command = *commands[static_cast<size_t>(stateIdx)];
        // Listen before OnEnter, because commands such as AlwaysCmd raise Finished inside it.
        command.Finished.Add<&MiniStateMachine::onFinished>(this);
        command.SetContext(context);
        command.OnEnter();
    }
    isEntering = false;
    // A script that loops without waiting would block the game, so it continues in the next frame.
    if (IsRunning() && hasMoved && !std::exchange(hasWarned, true))
        engine::LogWarning("A script runs in an endless loop without waiting.");
}

void MiniStateMachine::EndOfScript() {
    StopStateMachine();
    context.CleanupObject();
    SignalCompletion();
}

void MiniStateMachine::StopStateMachine() {
    if (IsInScript(stateIdx))
        commands[static_cast<size_t>(stateIdx)]->Finished.Remove<&MiniStateMachine::onFinished>(this);
    stateIdx = -1;
}

void MiniStateMachine::SignalCompletion() {
    // isOver is set before the event is raised, so a nested call can't raise it again. The
    // exchange comes last, or a call made too early would use up the only signal.
    if (!IsRunning() && referencedCommandGroups.empty() && !std::exchange(isOver, true))
        CommandCompleted(*this);
}

// ---- groups started by the script ----

void MiniStateMachine::onNewSubCommandGroup(const std::string& id, const WeakCommandGroupReference& group,
                                            bool destroyChilds) {
    auto handler = std::make_unique<CommandGroupHandler>();
    handler->GroupCompleted.Add<&MiniStateMachine::onSubCommandGroupCompleted>(this);
    CommandGroupHandler& started = *handler;
    // Store the group before starting it. If it completed at once and wasn't listed yet, its entry
    // would stay for good and the run would never end.
    referencedCommandGroups.push_back({id, std::move(handler), destroyChilds});
    started.ActivateGroup(group);
}

bool MiniStateMachine::checkSubGroupState(const std::string& id) const {
    return std::ranges::any_of(referencedCommandGroups, [&](const auto& group) { return group.Id == id; });
}

void MiniStateMachine::onSubCommandGroupCompleted(CommandGroupHandler& handler) {
    const auto kept = shared_from_this();
    // Compare handlers, not ids, since several groups may run under the same id.
    std::erase_if(referencedCommandGroups,
                  [&](const auto& group) { return group.Handler.get() == &handler; });
    SignalCompletion();
}

void MiniStateMachine::KillSubGroups(std::vector<SubCmdGroupInfo> groups) {
    for (const SubCmdGroupInfo& group : groups) {
        // Detach first, so that a dying group doesn't call back into this run. The callers have
        // already taken these groups off the list and call SignalCompletion themselves.
        group.Handler->GroupCompleted.Clear();
        group.Handler->KillActiveGroup();
    }
}

void MiniStateMachine::MakeInvincible(bool invincible) {
    for (const SubCmdGroupInfo& group : referencedCommandGroups) group.Handler->MakeInvincible(invincible);
    if (IsRunning()) context.MakeInvincible(invincible);
}

// ---- the end ----

void MiniStateMachine::onContextObjectDestroyedExternally() {
    const auto kept = shared_from_this();
    StopStateMachine();
    // Groups A, B and C, of which only B has DestroyChilds, become A, C, B with ending at B. B is
    // killed, while A and C go on and delay CommandCompleted until they end.
    const auto ending = std::stable_partition(referencedCommandGroups.begin(), referencedCommandGroups.end(),
                                              [](const auto& group) { return !group.DestroyChilds; });
    std::vector<SubCmdGroupInfo> dying(std::make_move_iterator(ending),
                                       std::make_move_iterator(referencedCommandGroups.end()));
    referencedCommandGroups.erase(ending, referencedCommandGroups.end());
    KillSubGroups(std::move(dying));
    SignalCompletion();
}

void MiniStateMachine::Kill() {
    const auto kept = shared_from_this();
    // Set first, so that nothing raised during the kill can move the script on.
    wasKilled = true;
    KillSubGroups(std::exchange(referencedCommandGroups, {}));
    if (IsRunning()) {
        // The current command and all later ones get OnKill: at index 2 of 5, those are 2, 3 and
        // 4. While the ship fades out, stateIdx stays as it is, which holds back SignalCompletion
        // below.
        const bool fadesOut = context.KillGameObject();
        // If the object was released within KillGameObject, the script has been stopped already.
        if (IsRunning())
            for (size_t i = static_cast<size_t>(stateIdx); i < commands.size(); ++i) {
                commands[i]->SetContext(context);  // commands that weren't entered have none yet
                commands[i]->OnKill();
            }
        if (!fadesOut) {
            StopStateMachine();
            context.CleanupObject();
        }
    }
    SignalCompletion();
}

}  // namespace velmora::statemachine
