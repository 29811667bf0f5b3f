#pragma once

// Energies, which event fights cost, and which regenerate over time. Only the amount at the last change is
// stored; the current amount is calculated from the time since then.
//
// Times are UTC. Reading an unused energy creates its empty entry, unless the inventory is const.

#include "core/ItemTypes.h"
#include "core/OrderedMap.h"
#include "engine/Time.h"

namespace velmora {
class EnergyConfig;
}

namespace velmora::transaction::db {

class BinaryFields;
class JsonFields;

class InventoryEnergy {
public:
    using EnergyTypes = velmora::EnergyTypes;

    /// Set by the code that loads the configurations. An energy without a configuration doesn't regenerate.
    static inline const EnergyConfig* (*FindConfig)(EnergyTypes) = nullptr;

    float GetEnergyCount(EnergyTypes type, engine::DateTime time) const;
    float GetEnergyCount(EnergyTypes type, engine::DateTime time) {
        return Asked(type).GetEnergyCount(type, time);
    }
    bool IsGenerating(EnergyTypes type, engine::DateTime time) const;
    bool IsGenerating(EnergyTypes type, engine::DateTime time) {
        return Asked(type).IsGenerating(type, time);
    }
    /// Negative above the maximum; the longest span for an energy that doesn't regenerate.
    engine::TimeSpan TillItsFull(EnergyTypes type, engine::DateTime time) const;
    engine::TimeSpan TillItsFull(EnergyTypes type, engine::DateTime time) {
        return Asked(type).TillItsFull(type, time);
    }

    void AddEnergy(EnergyTypes type, float amount, engine::DateTime time);
    void ReduceEnergy(EnergyTypes type, float amount, engine::DateTime time) {
        AddEnergy(type, -amount, time);
    }

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    struct EnergyEntry {
        EnergyTypes type{};     // only in the backend's JSON
        int32_t lastUsage = 0;  // Unix seconds
        float count = 0;        // at that moment

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };
    const InventoryEnergy& Asked(EnergyTypes type) { return lookup[type], *this; }

    OrderedMap<EnergyTypes, EnergyEntry> lookup;
};

}  // namespace velmora::transaction::db
