#pragma once

// A record is an asset made of plain authored values: a ship part, a price, a sound list. Its file names its
// class and lists its fields:
//
//     { "type": "ShipPartConfig", "Name": "@parts.CockpitOrb", "PartIcon": "icons/parts/CockpitOrb" }
//
// "base": "Config/ShipParts/CockpitOrb" takes over the fields of another record first.

#include "engine/Assets.h"
#include "engine/Class.h"

namespace engine {

class Record : public Asset {
public:
    void Fields(FieldList&) {}
    /// Complains about values that make no sense together. Called only by the content check.
    virtual void Check(std::vector<std::string>& complaints) const { (void)complaints; }
    const ClassInfo& Class() const { return *info; }
    void ReleaseReferences() override;

private:
    template <class T>
    friend ClassInfo& RecordClass();
    const ClassInfo* info = nullptr;
};

template <class T>
ClassInfo& RecordClass() {
    ClassInfo& info = ClassOf<T, Record>();
    if (!info.makeRecord)
        info.makeRecord = []() -> std::shared_ptr<Record> {
            auto record = std::make_shared<T>();
            record->info = &ClassOf<T, Record>();
            return record;
        };
    return info;
}

const AssetClass& RecordFiles();

template <class T>
requires std::is_base_of_v<Record, T>
struct AssetTraits<T> {
    static const AssetClass& Class() { return RecordFiles(); }
};

}  // namespace engine
