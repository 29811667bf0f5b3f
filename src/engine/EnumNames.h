#pragma once

// The names of an enumeration's values as they stand in the code, so that authored files can use them.
// Values from -1 to 127 are found.

#include <array>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

namespace detail {

template <class Enum, Enum Value>
constexpr std::string_view EnumValueName() {
    // "... Value = ns::Enum::Name]" for a real value, "... Value = (ns::Enum)5]" for a hole.
    constexpr std::string_view signature = __PRETTY_FUNCTION__;
    constexpr size_t start = signature.find("Value = ") + 8;
    constexpr std::string_view text = signature.substr(start, signature.find_first_of(";]", start) - start);
    if constexpr (text[0] == '(')
        return {};
    else
        return text.substr(text.rfind(':') + 1);
}

template <class Enum, int... Offsets>
constexpr auto EnumTable(std::integer_sequence<int, Offsets...>) {
    return std::array<std::string_view, sizeof...(Offsets)>{
        EnumValueName<Enum, static_cast<Enum>(Offsets - 1)>()...};
}

template <class Enum>
inline constexpr auto kEnumTable = EnumTable<Enum>(std::make_integer_sequence<int, 129>());

}  // namespace detail

/// Empty for a value without a name.
template <class Enum>
std::string_view EnumName(Enum value) {
    const long index = static_cast<long>(value) + 1;
    return index >= 0 && index < 129 ? detail::kEnumTable<Enum>[index] : std::string_view();
}

template <class Enum>
std::optional<Enum> EnumFromName(std::string_view name) {
    if (name.empty()) return std::nullopt;
    for (int i = 0; i < 129; ++i)
        if (detail::kEnumTable<Enum>[i] == name) return static_cast<Enum>(i - 1);
    return std::nullopt;
}

}  // namespace engine
