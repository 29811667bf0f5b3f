/*
 * Turns numbers and time spans into short texts, and also reads versions, fills placeholders and
 * rounds numbers. Texts with a fixed number of decimals come from WithDecimals, which calculates
 * with whole numbers and inserts the separator of the system's language. The texts for spans split
 * them with Parts, and those that take seconds convert them to a TimeSpan first. The functions
 * keep no state between calls.
 */
#include "core/texts/GameUtil.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "engine/Platform.h"

using engine::TimeSpan;

namespace velmora::util::GameUtil {

namespace {

/// The suffix of a number by its power of 1000: K, M, B and T, then two letters that count up from "aa".
std::string ThousandsSuffix(int thousands) {
    static constexpr std::string_view known[] = {"", "K", "M", "B", "T"};
    if (thousands < 5) return std::string(known[thousands]);
    // Power 5 has place 0 and gives "aa"; power 31 has place 26 and gives "ba". The largest double
    // has power 102, "dt", so the letters don't run out.
    const int place = thousands - 5;
    return {static_cast<char>('a' + place / 26), static_cast<char>('a' + place % 26)};
}

char DecimalSeparator() {
    // The blanks keep a code from being found across two neighbours.
    static constexpr std::string_view withComma = "de fr it es ru pt nl pl tr sv da nb fi cs uk";
    return withComma.find(engine::Platform::Current().language) == std::string_view::npos ? '.' : ',';
}

// An exponent of 0 or less gives 1. The result fits up to 18; WithDecimals asks for 15 at most.
constexpr int64_t PowerOfTen(int exponent) {
    int64_t result = 1;
    while (exponent-- > 0) result *= 10;
    return result;
}

enum class Rounding { Nearest, Up };

/// The number with that many decimals. It rounds the decimal digits, not the binary value: 1.005 becomes
/// "1.01", although the stored double is slightly smaller. A double holds fifteen decimal digits reliably.
std::string WithDecimals(double value, int decimals, Rounding rounding = Rounding::Nearest) {
    constexpr int digits = 15;
    // The limit also keeps `dropped` from going negative: with two decimals and exponent 12 it is
    // 14 - 12 - 2 = 0.
    constexpr double largest = 1e12;  // far more than any caller passes
    char written[32];
    // The sign is left out here and put back at the end.
    const auto end = std::to_chars(written, std::end(written), std::clamp(std::abs(value), 0.0, largest),
                                   std::chars_format::scientific, digits - 1);
    // "d.ddddde+xx": the digits as one whole number, and where their point belongs.
    const char* const mark = std::find(written, end.ptr, 'e');
    // The point at index 1 is skipped. 1.005 is written as "1.00500000000000e+00" and gives
    // 100500000000000.
    int64_t number = written[0] - '0';
    for (const char* digit = written + 2; digit < mark; ++digit) number = number * 10 + (*digit - '0');
    int exponent = 0;
    // std::from_chars reads a minus but not a plus, so the plus is skipped.
    std::from_chars(mark + (mark[1] == '+' ? 2 : 1), end.ptr, exponent);

    // How many digits at the end lie beyond the wanted decimals. For 1.005 with two decimals it is
    // 14 - 0 - 2 = 12.
    const int dropped = digits - 1 - exponent - decimals;
    // The value is less than a tenth of the last decimal, so it becomes 0, or 1 when rounding up.
    // This also keeps PowerOfTen from overflowing for tiny values.
    if (dropped > digits) {
        number = rounding == Rounding::Up && number > 0;
    } else {
        const int64_t unit = PowerOfTen(dropped);
        // Adding half a unit before the division rounds to the nearest; adding unit - 1 lifts any
        // remainder to the next number. For 1.005, 100.5 units plus a half give 101.
        number = (number + (rounding == Rounding::Up ? unit - 1 : unit / 2)) / unit;
    }

    std::string text = std::to_string(number);
    // Zeros in front leave at least one digit before the separator: 0.05 has the number 5, which
    // becomes "005" and then "0.05".
    if (text.size() <= static_cast<size_t>(decimals)) text.insert(0, decimals + 1 - text.size(), '0');
    text.insert(text.size() - decimals, 1, DecimalSeparator());
    // A value that was rounded to zero gets no minus: -0.001 gives "0.00".
    if (value < 0 && number > 0) text.insert(0, 1, '-');
    return text;
}

/// A time span, split into days, hours, minutes and seconds.
struct Parts {
    // `hours` is what remains after whole days, while `totalHours` goes on counting: 35 hours are
    // 1 day and 11 hours, with a total of 35.
    int64_t days, totalHours, hours, minutes, seconds;

    explicit Parts(TimeSpan span) {
        const int64_t ticks = std::max<int64_t>(span.ticks, 0);
        days = ticks / engine::kTicksPerDay;
        totalHours = ticks / engine::kTicksPerHour;
        hours = totalHours % 24;
        minutes = ticks / engine::kTicksPerMinute % 60;
        // Fractions are cut off, not rounded: 59.9 seconds count as 59.
        seconds = ticks / engine::kTicksPerSecond % 60;
    }
};

std::string TwoDigits(int64_t value) { return (value > 9 ? "" : "0") + std::to_string(value); }

// The hours are passed separately, so that the caller chooses between `hours` and `totalHours`.
std::string Clock(int64_t hours, const Parts& parts) {
    return TwoDigits(hours) + ":" + TwoDigits(parts.minutes) + ":" + TwoDigits(parts.seconds);
}

// None for an empty text or a number that doesn't fit into 32 bits.
std::optional<int32_t> VersionNumber(std::string_view digits) {
    int32_t number = 0;
    const auto [end, fault] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    if (digits.empty() || fault != std::errc()) return std::nullopt;
    return number;
}

}  // namespace

std::string DoubleToFormatedString(double value, bool ceil) {
    // Written with a negation so that NaN gives "0" too.
    if (!(value >= 1)) return "0";
    if (value < 1000) return std::to_string(static_cast<int>(std::nearbyint(value)));  // a half goes to even
    // Infinity becomes the largest double, since its logarithm couldn't be converted to an int.
    value = std::min(value, std::numeric_limits<double>::max());
    // 1234567 has the logarithm 6.09, so 6 / 3 = 2 gives "1.23M", or "1.24M" with `ceil`.
    const int thousands = static_cast<int>(std::log10(value)) / 3;
    return WithDecimals(value / std::pow(10.0, 3 * thousands), 2, ceil ? Rounding::Up : Rounding::Nearest) +
           ThousandsSuffix(thousands);
}

std::string DoubleToOneDecimal(double value) { return WithDecimals(value, 1); }

std::string DoubleToTwoDecimals(double value) { return WithDecimals(value, 2); }

std::string DoubleFactorToFormatedstring(double value) {
    return value < 10 ? WithDecimals(value, 1) : DoubleToFormatedString(value);
}

std::string DoubleToText(double value) {
    char written[32];
    // Fifteen significant digits hide the binary error: 0.1 + 0.2 gives "0.3".
    const auto end = std::to_chars(written, std::end(written), value, std::chars_format::general, 15);
    std::replace(written, end.ptr, '.', DecimalSeparator());
    return {written, end.ptr};
}

std::string format2digit(int32_t value) { return TwoDigits(value); }

std::string TimeSpanToCountdownString(TimeSpan span, std::string_view days) {
    const Parts parts(span);
    if (parts.days > 0) return std::to_string(parts.days).append(" ").append(days);
    return Clock(parts.hours, parts);
}

std::string DoubleToCountdownString(double seconds) {
    return TimeSpanToCountdownString(TimeSpan::FromSeconds(seconds));
}

std::string TimeSpanToHourCountdownString(TimeSpan span) {
    const Parts parts(span);
    return Clock(parts.totalHours, parts);
}

std::string TimeSpanToString(TimeSpan span) {
    if (span.ticks <= 0) return "0 sec";
    const Parts parts(span);
    std::string text;
    if (parts.days > 0) text += std::to_string(parts.days) + "d ";
    // Stops as soon as only zeros would follow: exactly two days give "2d ".
    if (parts.hours == 0 && parts.minutes == 0 && parts.seconds == 0) return text;
    // Tests the total, so that a zero between larger and smaller parts is kept, as in "1d 0h 5m ".
    if (parts.totalHours > 0) text += std::to_string(parts.hours) + "h ";
    if (parts.minutes == 0 && parts.seconds == 0) return text;
    if (parts.totalHours > 0 || parts.minutes > 0) text += std::to_string(parts.minutes) + "m ";
    if (parts.seconds > 0) text += std::to_string(parts.seconds) + "s ";
    return text;
}

// Smaller units are dropped, even after a zero: one day and five minutes give "1d 00h".
std::string TimeSpanToShortCountdown(TimeSpan span) {
    const Parts parts(span);
    if (parts.days > 0) return std::to_string(parts.days) + "d " + TwoDigits(parts.hours) + "h";
    if (parts.hours > 0) return std::to_string(parts.hours) + "h " + TwoDigits(parts.minutes) + "m";
    if (parts.minutes > 0) return std::to_string(parts.minutes) + "m " + TwoDigits(parts.seconds) + "s";
    return std::to_string(parts.seconds) + "s";
}

std::string DoubleToFormatedTimeString(double seconds) {
    const Parts parts(TimeSpan::FromSeconds(seconds));
    std::string text;
    if (parts.days > 0) text += std::to_string(parts.days) + "d ";
    // Seconds are left out, so less than a minute gives "0h 0m ".
    return text + std::to_string(parts.hours) + "h " + std::to_string(parts.minutes) + "m ";
}

std::string DoubleToShortCountdownString(double seconds) {
    const Parts parts(TimeSpan::FromSeconds(seconds));
    if (parts.totalHours > 0) return std::to_string(parts.totalHours) + "h " + TwoDigits(parts.minutes) + "m";
    return std::to_string(parts.minutes) + "m " + TwoDigits(parts.seconds) + "s";
}

std::string DoubleToFormatedShortTimeString(double seconds) {
    // Limited to zero here because the text below two minutes doesn't go through Parts.
    const TimeSpan span = std::max(TimeSpan::FromSeconds(seconds), TimeSpan());
    if (span.ticks < 2 * engine::kTicksPerMinute) return WithDecimals(span.Seconds(), 1) + " s";
    const Parts parts(span);
    std::string text;
    if (parts.days > 0) text += std::to_string(parts.days) + "d ";
    if (parts.totalHours > 0) text += std::to_string(parts.hours) + "h ";
    return text + std::to_string(parts.minutes) + "m " + std::to_string(parts.seconds) + "s ";
}

std::optional<Version> ParseVersion(const std::optional<std::string>& text) {
    if (!text) return std::nullopt;
    std::string rest = *text;
    // Leaves only digits and dots, so VersionNumber needn't check where its reading stopped.
    std::erase_if(rest, [](char c) { return c != '.' && (c < '0' || c > '9'); });

    Version version;
    int count = 0;
    size_t from = 0;
    // Numbers that the text doesn't reach keep their defaults, so "1.2" is less than "1.2.0". A
    // fifth number is ignored.
    for (int32_t* number : {&version.Major, &version.Minor, &version.Build, &version.Revision}) {
        const size_t dot = std::min(rest.find('.', from), rest.size());
        const auto read = VersionNumber(std::string_view(rest).substr(from, dot - from));
        // An empty part, as in "1..2" or "1.2.", makes the whole text invalid.
        if (!read) return std::nullopt;
        *number = *read;
        ++count;
        if (dot == rest.size()) break;
        from = dot + 1;
    }
    if (count < 2) return std::nullopt;
    return version;
}

// `from` must not be empty, since an empty text is found everywhere and the loop wouldn't end.
// Neither view may point into `text`, which changes meanwhile.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
    for (size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size()))
        text.replace(at, from.size(), to);
}

std::string FillPlaceholders(std::string text, const std::vector<std::string>& values) {
    // Places count from 1, and those without a value stay in the text. The values go in one after
    // another, so a "##2##" inside the first value is replaced as well.
    for (size_t i = 0; i < values.size(); ++i)
        ReplaceAll(text, "##" + std::to_string(i + 1) + "##", values[i]);
    return text;
}

double DoubleRoundToGoodNumber(double value) {
    if (!std::isfinite(value)) return value;
    // For 1234 the unit is 5 * 10^(3 - 2) = 50, and 24.68 units round up to 25, which gives 1250.
    // Below 1000 the unit is 5, so 12 gives 15.
    const double unit = value < 1000 ? 5 : 5 * std::pow(10.0, static_cast<int>(std::log10(value)) - 2);
    return std::ceil(value / unit) * unit;
}

// Views of different lengths aren't equal; two empty ones are.
bool CompareByteArray(engine::ByteView a, engine::ByteView b) { return std::ranges::equal(a, b); }

}  // namespace velmora::util::GameUtil
