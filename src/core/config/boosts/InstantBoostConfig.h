#pragma once

// A boost that starts when its chest is opened. The game has no such chests, but scripts can refer to these
// records.

#include "core/BoostTypes.h"
#include "core/HasUUID.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class InstantBoostConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f);
    const std::string& GetUUID() const override { return Id; }

    std::string Id;
    InstantBoostType Type{};
    InstantBoostRarity Rarity{};
    std::shared_ptr<engine::Sprite> Image;
    float Amount = 0;
    float Duration = 0;          // seconds
    float Probability = 0;       // weight among all of them
    float TimeFrame = 0;         // seconds for DrawsInTimeFrame
    float DrawsInTimeFrame = 0;  // most draws within TimeFrame
    LocalizableTextProperty Title;
    LocalizableTextProperty Description;
};

}  // namespace velmora
