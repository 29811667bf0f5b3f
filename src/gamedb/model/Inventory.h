#pragma once

// What the player owns.

#include "gamedb/DatabasePart.h"

namespace velmora::transaction::db {

struct Currencies {
    double Credits = 0;
    double DarkMatter = 0;
    double CollectedDarkMatter = 0;
    double Crystals = 0;
};

class Inventory : public DatabasePart {
public:
    db::Currencies Currencies;

    void Serialize(DataStream& stream) const override {
        stream.Write(int32_t{1});
        for (const double amount :
             {Currencies.Credits, Currencies.DarkMatter, Currencies.CollectedDarkMatter, Currencies.Crystals})
            stream.Write(amount);
    }
    void Deserialize(DataStream& stream) override {
        if (stream.ReadInt() != 1) stream.Fail();
        for (double* amount : {&Currencies.Credits, &Currencies.DarkMatter, &Currencies.CollectedDarkMatter,
                               &Currencies.Crystals})
            *amount = stream.ReadDouble();
    }
    bool ReadPartition(const engine::Json&) override { return true; }
};

}  // namespace velmora::transaction::db
