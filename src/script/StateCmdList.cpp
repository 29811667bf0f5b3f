/*
 * Creates, copies, checks and stores the commands of a script. Commands must not contain null,
 * since the methods here call each entry unchecked; Deserialize and the authored reader both leave
 * such entries out.
 */
#include "script/StateCmdList.h"

namespace velmora::statemachine {

std::unique_ptr<IStateCmd> lookupStateCmd(StateCmdType kind) {
    // Commands are registered under the name of their enum value, so the stored number is turned
    // into that name first.
    const auto* found = engine::Kinds<IStateCmd>::Find(std::string(engine::EnumName(kind)));
    return found ? found->make() : nullptr;
}

std::vector<std::unique_ptr<IStateCmd>> StateCmdList::Clone() const {
    std::vector<std::unique_ptr<IStateCmd>> clones;
    clones.reserve(Commands.size());
    for (const auto& command : Commands) clones.push_back(command->Clone());
    return clones;
}

std::vector<AnyWeakReference> StateCmdList::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    for (const auto* command : GetCommands<IHasWeakReference>()) {
        const auto more = command->GetWeakReferences();
        references.insert(references.end(), more.begin(), more.end());
    }
    return references;
}

void StateCmdList::CheckLines(engine::Faults& faults) const {
    // Each command sees the whole list, so it can be checked against the others; an empty text
    // means no fault.
    for (const auto& command : Commands)
        if (std::string what = command->FindFault(*this); !what.empty())
            faults.push_back({{}, command->authoredLine, std::move(what)});
}

std::vector<SerializableData> StateCmdList::Serialize() const {
    std::vector<SerializableData> records;
    for (const auto& command : Commands) records.push_back(command->Serialize());
    return records;
}

void StateCmdList::Deserialize(const std::vector<SerializableData>& records) {
    Commands.clear();
    // Each record is copied, because reading it changes its reader. Types 1, 26 and 19 yield two
    // commands, Wait and Jump, since 26 has no class.
    for (SerializableData record : records) {
        record.ResetReader();
        auto command = lookupStateCmd(static_cast<StateCmdType>(record.ReadInt()));
        if (!command) continue;
        command->Deserialize(record);
        Commands.push_back(std::move(command));
    }
}

}  // namespace velmora::statemachine
