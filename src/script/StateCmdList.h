#pragma once

// A script: commands in the order in which they run. Authored as a list, see engine/Kinds.h:
//
//     "CommandList": [ { "Label": "again" }, { "Wait": 0.8 }, { "LaunchProjectile": "Muzzle" }, { "Jump":
//     "again" } ]

#include <vector>

#include "core/assets/WeakReference.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class StateCmdList : public IHasWeakReference {
public:
    StateCmdList() = default;
    StateCmdList(StateCmdList&&) = default;
    StateCmdList& operator=(StateCmdList&&) = default;

    /// Copies the commands for one run.
    std::vector<std::unique_ptr<IStateCmd>> Clone() const;
    /// Those of one class or interface.
    template <class T>
    std::vector<T*> GetCommands() const {
        std::vector<T*> found;
        for (const auto& command : Commands)
            if (auto* one = dynamic_cast<T*>(command.get())) found.push_back(one);
        return found;
    }
    std::vector<AnyWeakReference> GetWeakReferences() const override;
    void CheckLines(engine::Faults& faults) const;

    // The stored form: one record per command. Deserialize skips commands of unknown types.
    std::vector<SerializableData> Serialize() const;
    void Deserialize(const std::vector<SerializableData>& records);

    std::vector<std::unique_ptr<IStateCmd>> Commands;
};

class ProjectileWeaponStateCmdList : public StateCmdList {};
class LaserWeaponStateCmdList : public StateCmdList {};

}  // namespace velmora::statemachine

namespace engine {

template <std::derived_from<velmora::statemachine::StateCmdList> List>
struct FieldTraits<List> {
    using Commands = FieldTraits<decltype(List::Commands)>;

    static void Read(List& field, const Json& json, FieldReader& reader) {
        Commands::Read(field.Commands, json, reader);
        std::erase(field.Commands, nullptr);  // already reported as errors
    }
    static Json Write(const List&) { return {}; }  // authored, never sent
    static void Copy(List& to, const List& from, FieldCopier& copier) {
        Commands::Copy(to.Commands, from.Commands, copier);
    }
};

}  // namespace engine
