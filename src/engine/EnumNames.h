#pragma once

// The names of an enumeration's values as they stand in the code, so that authored files can use them.
// Values from -1 to 127 are found.

#include <array>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

namespace detail {

constexpr int kEnumValues = 129;
using EnumNames = std::array<std::string_view, kEnumValues>;

/// __PRETTY_FUNCTION__ holds the names of all values at once. One instantiation for each value would take the
/// compiler a hundred times as long.
template <class Enum, Enum... Values>
constexpr std::string_view EnumSignature() {
    return __PRETTY_FUNCTION__;
}
/// "... Values = {(ns::Enum)-1, ns::Enum::Red, ns::Enum::Green, (ns::Enum)2, ..."
EnumNames ReadEnumSignature(std::string_view signature);

template <class Enum, int... Offsets>
EnumNames ReadEnumNames(std::integer_sequence<int, Offsets...>) {
    return ReadEnumSignature(EnumSignature<Enum, static_cast<Enum>(Offsets - 1)...>());
}

/// A local static, since other static variables may need it while they are initialised.
template <class Enum>
const EnumNames& EnumNamesOf() {
    static const EnumNames names = ReadEnumNames<Enum>(std::make_integer_sequence<int, kEnumValues>());
    return names;
}

std::string_view NameIn(const EnumNames& names, long value);
std::optional<int> ValueIn(const EnumNames& names, std::string_view name);

}  // namespace detail

/// Empty for a value without a name.
template <class Enum>
std::string_view EnumName(Enum value) {
    return detail::NameIn(detail::EnumNamesOf<Enum>(), static_cast<long>(value));
}

template <class Enum>
std::optional<Enum> EnumFromName(std::string_view name) {
    const std::optional<int> value = detail::ValueIn(detail::EnumNamesOf<Enum>(), name);
    return value ? std::optional(static_cast<Enum>(*value)) : std::nullopt;
}

/// All values from 0 up to the first number without a name.
template <class Enum>
std::vector<Enum> EnumValues() {
    std::vector<Enum> values;
    for (int next = 0; !EnumName(static_cast<Enum>(next)).empty(); ++next)
        values.push_back(static_cast<Enum>(next));
    return values;
}

}  // namespace engine
