#pragma once

// A boost that starts the moment its chest is opened. Scripts can name one for the chest that they send.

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
    float TimeFrame = 0;         // seconds in which it comes ...
    float DrawsInTimeFrame = 0;  // ... so many times at most
    LocalizableTextProperty Title;
    LocalizableTextProperty Description;
};

}  // namespace velmora
