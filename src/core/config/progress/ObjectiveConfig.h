#pragma once

// A task for the next minutes, rewarded with crystals.

#include "core/HasUUID.h"
#include "core/ObjectiveType.h"
#include "core/conditions/GameConditionList.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class ObjectiveConfig : public engine::Record, public HasUUID {
public:
    using ObjectiveType = velmora::ObjectiveType;

    void Fields(engine::FieldList& f);
    const std::string& GetUUID() const override { return Id; }

    // Implemented in src/rules.
    double GetCurrentValue() const;
    double GetNeededValue() const;

    std::string Id;
    ObjectiveType Type{};
    GameConditionList Conditions;  // when it may be offered
    bool IsIncremental = false;    // counts what happens while it runs
    bool FixedValue = false;
    double Values = 0;  // the goal; without FixedValue the minutes of play that it takes
    double Diamonds = 0;
    std::shared_ptr<engine::Sprite> Image;
    LocalizableTextProperty Description;
};

}  // namespace velmora
