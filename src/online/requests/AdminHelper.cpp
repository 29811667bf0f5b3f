/*
 * Signs form fields in two steps: the time, hashed with SigningWord and the caller's key, yields a
 * key for that timestamp, which then hashes the joined fields. GetSignedBody adds the time and
 * calls Sign, which can also run alone on received fields. Both sort first, so the caller's order
 * doesn't matter.
 */
#include "online/requests/AdminHelper.h"

#include <algorithm>

#include "core/DateTimeUtil.h"
#include "engine/Digests.h"
#include "online/requests/BackendKeys.h"

using engine::BytesOf;

namespace velmora::admintool::AdminHelper {

namespace {

constexpr const char* kTimestamp = "timestamp";

std::string Join(const engine::WebForm& fields, std::string (*write)(std::string_view)) {
    std::string text;
    for (const auto& [name, value] : fields) {
        if (!text.empty()) text += '&';
        text += name + "=" + write(value);
    }
    return text;
}

// Escapes before lowering, so the hex digits of escapes become small too: "a/B" gives "a%2fb".
// Only the signature uses this form.
std::string Lower(std::string_view text) {
    std::string lower = engine::UrlEscape(text);
    for (char& sign : lower)
        if (sign >= 'A' && sign <= 'Z') sign = static_cast<char>(sign - 'A' + 'a');
    return lower;
}

}  // namespace

std::string Sign(const std::string& key, engine::WebForm fields) {
    std::ranges::sort(fields);
    const auto time = std::ranges::find(fields, kTimestamp, &engine::WebForm::value_type::first);
    // The timestamp is needed to derive the key; without it the signature is empty.
    if (time == fields.end()) return {};
    const auto timeKey =
        engine::HmacSha256(BytesOf(BackendKeys::Instance().SigningWord + key), BytesOf(time->second));
    return engine::Base64(engine::HmacSha256(timeKey, BytesOf(Join(fields, Lower))));
}

std::string GetSignedBody(const std::string& key, engine::WebForm fields, engine::DateTime utc) {
    const auto seconds = (utc - util::DateTimeUtil::kUnixStart).ticks / engine::kTicksPerSecond;
    fields.emplace_back(kTimestamp, std::to_string(seconds));
    std::ranges::sort(fields);
    return Join(fields, engine::UrlEscape) + "&auth=" + engine::UrlEscape(Sign(key, fields));
}

}  // namespace velmora::admintool::AdminHelper
