/*
 * Finds the text for a number by going through the authored ranges in order.
 */
#include "core/config/StrengthDescriptionList.h"

namespace velmora {

REGISTER_RECORD(StrengthDescriptionList);

const std::string& StrengthDescriptionList::GetStrengthForValue(float value) const {
    static const std::string none;
    // Where ranges touch, the earlier wins: with 0 to 5 and 5 to 10, the value 5 gets the first
    // text.
    for (const StrengthDescription& strength : Descriptions)
        if (strength.From <= value && value <= strength.To) return strength.Description.LocalizedText();
    return none;
}

}  // namespace velmora
