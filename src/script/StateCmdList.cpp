#include "script/StateCmdList.h"

#include <algorithm>

#include "script/commands/JumpCmd.h"
#include "script/commands/LabelCmd.h"

namespace velmora::statemachine {

std::unique_ptr<IStateCmd> lookupStateCmd(StateCmdType kind) {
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

void StateCmdList::Check(std::vector<std::string>& complaints) const {
    const auto labels = GetCommands<LabelCmd>();
    for (const auto* jump : GetCommands<JumpCmd>())
        if (std::ranges::find(labels, jump->JumpLabel, &LabelCmd::Label) == labels.end())
            complaints.push_back("the script has no label \"" + jump->JumpLabel + "\" to jump to");
    for (const auto* command : GetCommands<ISanityCheck>()) command->Check(complaints);
}

std::vector<SerializableData> StateCmdList::Serialize() const {
    std::vector<SerializableData> records;
    for (const auto& command : Commands) records.push_back(command->Serialize());
    return records;
}

void StateCmdList::Deserialize(const std::vector<SerializableData>& records) {
    Commands.clear();
    for (SerializableData record : records) {
        record.ResetReader();
        auto command = lookupStateCmd(static_cast<StateCmdType>(record.ReadInt()));
        if (!command) continue;
        command->Deserialize(record);
        Commands.push_back(std::move(command));
    }
}

}  // namespace velmora::statemachine
