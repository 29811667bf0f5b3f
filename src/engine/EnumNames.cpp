/*
 * Cuts the compiler's text for a list of enum values into an array of names, where index i belongs
 * to the value i - 1, and searches it both ways.
 */
#include "engine/EnumNames.h"

namespace engine::detail {

EnumNames ReadEnumSignature(std::string_view signature) {
    EnumNames names;
    size_t start = signature.find_first_of("{<", signature.find("Values = ")) + 1;
    for (std::string_view& name : names) {
        const size_t end = signature.find_first_of(",}>", start);
        const std::string_view value = signature.substr(start, end - start);
        // A value without a name is printed as a cast and stays empty; "ns::Enum::Red" becomes
        // "Red".
        if (value[0] != '(') name = value.substr(value.rfind(':') + 1);
        start = end + 2;
    }
    return names;
}

std::string_view NameIn(const EnumNames& names, long value) {
    return value >= -1 && value < kEnumValues - 1 ? names[value + 1] : std::string_view();
}

std::optional<int> ValueIn(const EnumNames& names, std::string_view name) {
    // Gaps are empty too, so an empty name would match the first one.
    if (name.empty()) return std::nullopt;
    for (int i = 0; i < kEnumValues; ++i)
        if (names[i] == name) return i - 1;
    return std::nullopt;
}

}  // namespace engine::detail
