#pragma once

// The short texts in which the screens show numbers, countdowns and durations, and a few other helpers that
// the whole game shares. Decimals are written with the separator of the system's language.

#include <cmath>
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Files.h"
#include "engine/Time.h"

namespace velmora::util {

/// An application version. The last two numbers may be missing, which is less than any number.
struct Version {
    int32_t Major = 0;
    int32_t Minor = 0;
    int32_t Build = -1;
    int32_t Revision = -1;
    auto operator<=>(const Version&) const = default;
};

namespace GameUtil {

/// "0" below 1, whole numbers below 1000, then thousands with a suffix: "1.23K", "2.50aa".
std::string DoubleToFormatedString(double value, bool ceil = false);
/// One decimal below 10: "2.3".
std::string DoubleFactorToFormatedstring(double value);
/// Always one decimal: "25.0".
std::string DoubleToOneDecimal(double value);
/// As prices are written: "4.99".
std::string DoubleToTwoDecimals(double value);
/// All its digits, without binary rounding errors: "7", "0.25".
std::string DoubleToText(double value);
/// At least two digits: "07".
std::string format2digit(int32_t value);

// Spans and seconds that aren't positive count as no time left.

/// "09:05:00", or "2 days" from one day on; the word for days can be a localised one.
std::string TimeSpanToCountdownString(engine::TimeSpan span, std::string_view days = "days");
std::string DoubleToCountdownString(double seconds);
/// "35:02:05": the hours go on counting.
std::string TimeSpanToHourCountdownString(engine::TimeSpan span);
/// "1d 0h 5m ": the parts that matter, each followed by a blank.
std::string TimeSpanToString(engine::TimeSpan span);
/// The two largest units: "2d 05h", "3h 07m", "4m 09s", "59s".
std::string TimeSpanToShortCountdown(engine::TimeSpan span);
/// "1d 2h 3m ".
std::string DoubleToFormatedTimeString(double seconds);
/// "26h 05m", or "59m 59s" below one hour.
std::string DoubleToShortCountdownString(double seconds);
/// "1h 2m 5s ", or "75.3 s" below two minutes.
std::string DoubleToFormatedShortTimeString(double seconds);

/// Reads "v1.2.3": two to four numbers between dots; everything but digits and dots is skipped.
std::optional<Version> ParseVersion(const std::optional<std::string>& text);

/// The inserted text isn't searched again.
void ReplaceAll(std::string& text, std::string_view from, std::string_view to);
/// A translated text with these values in its places ##1##, ##2## and so on.
std::string FillPlaceholders(std::string text, const std::vector<std::string>& values);

/// A linear volume in decibels; silence is -144.
inline float LinearToDb(float value) { return value == 0 ? -144 : 20 * std::log10(value); }

/// Rounds up to a number that is easy to read: three digits, the last a 0 or 5, then zeros. 1234 gives 1250.
double DoubleRoundToGoodNumber(double value);

bool CompareByteArray(engine::ByteView a, engine::ByteView b);
inline bool IsLaterOrEqual(engine::DateTime first, engine::DateTime second) { return first >= second; }

}  // namespace GameUtil

namespace DataUtil {
using GameUtil::CompareByteArray;
}
}  // namespace velmora::util
