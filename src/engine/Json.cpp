/*
 * Turns text into a tree of values and back. Both parse functions run the same recursive reader,
 * which fills the fields of each value while one position and one line counter move forward over
 * the text; a flag switches between the lenient form for authored files and the strict one. A step
 * that fails records its reason and returns false, which unwinds the recursion up to Run. Writing
 * walks the tree recursively and appends to a single string. The accessors answer a wrong type or
 * a missing key with a fallback or a shared null value, so lookups can be chained without checks.
 */
#include "engine/Json.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/Numbers.h"
#include "engine/Utf8.h"

namespace engine {

namespace {

// The outermost value has depth 0, so 129 lists inside each other still pass and the 130th is
// refused. The limit keeps the recursion from using up the stack.
constexpr int kMaxDepth = 128;

/// A local static, since other static variables may need it while they are initialised.
const Json& Null() {
    static const Json null;
    return null;
}

void AppendQuoted(std::string& out, std::string_view text) {
    static constexpr char hex[] = "0123456789abcdef";
    out += '"';
    for (const char c : text) {
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < 0x20) {
                    out += "\\u00";
                    out += hex[c >> 4];
                    out += hex[c & 15];
                } else {
                    out += c;
                }
        }
    }
    out += '"';
}

template <class Real>
std::string ShortestText(Real value) {
    char buffer[64];
    // to_chars writes no terminating zero, so the returned pointer marks the end. The type decides
    // the length: 0.1f gives "0.1", but the same value as a double gives "0.10000000149011612".
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

}  // namespace

std::string NumberText(double value) { return ShortestText(value); }
std::string NumberText(float value) { return ShortestText(value); }

/// Reads one text from front to back. The first fault ends it.
class JsonParser {
public:
    JsonParser(std::string_view text, bool authored) : text(text), authored(authored) {}

    std::optional<Json> Run(Json::Fault& fault) {
        // Skips a UTF-8 byte order mark, which would otherwise be taken for a broken value.
        if (text.starts_with("\xef\xbb\xbf")) at = 3;
        Json value;
        if (Value(value, 0)) {
            SkipBlanks();
            if (at == text.size()) return value;
            Fail("more text behind the end of the value");
        }
        fault = {line, what};
        return std::nullopt;
    }

private:
    // Keeps the first reason and returns false, so that a caller can report and give up in one
    // return.
    bool Fail(std::string reason) {
        if (what.empty()) what = std::move(reason);
        return false;
    }

    char Peek() const { return at < text.size() ? text[at] : '\0'; }
    bool Take(char c) {
        if (Peek() != c || at >= text.size()) return false;
        ++at;
        return true;
    }

    void SkipBlanks() {
        while (at < text.size()) {
            const char c = text[at];
            if (authored && text.substr(at, 2) == "//") {
                // Stops before the line break, so that the next pass counts it.
                at = std::min(text.find('\n', at), text.size());
            } else if (c == ' ' || c == '\t' || c == '\r' || c == '\n') {
                line += c == '\n';
                ++at;
            } else {
                return;
            }
        }
    }

    bool Value(Json& value, int depth) {
        if (depth > kMaxDepth) return Fail("nested too deeply");
        SkipBlanks();
        value.line = line;
        switch (Peek()) {
            case '{':
                return Object(value, depth);
            case '[':
                return List(value, depth);
            case '"':
                value.kind = Json::Kind::Text;
                return Text(value.text);
            case 't':
                value = Json(true);
                return Word("true", value);
            case 'f':
                value = Json(false);
                return Word("false", value);
            case 'n':
                return Word("null", value);
            // The end of the text arrives here as well, since Peek gives '\0' there; Number then
            // finds no digits and reports it.
            default:
                return Number(value);
        }
    }

    bool Word(std::string_view word, Json& value) {
        if (text.substr(at, word.size()) != word) return Fail("a value was expected here");
        at += word.size();
        // Assigning Json(true) or Json(false) in Value has reset the line to 0.
        value.line = line;
        return true;
    }

    bool Object(Json& value, int depth) {
        value.kind = Json::Kind::Object;
        ++at;
        for (;;) {
            SkipBlanks();
            // After a comma, the object may close only in authored text: {"a":1,} passes there,
            // while the other mode goes on to ask for a key. {,} fails in both.
            if ((authored || value.members.empty()) && Take('}')) return true;
            std::string key;
            if (Peek() != '"') return Fail("a key in quotes was expected here");
            if (!Text(key)) return false;
            SkipBlanks();
            if (!Take(':')) return Fail("a colon is missing after \"" + key + "\"");
            Json member;
            if (authored && value.Find(key)) return Fail("\"" + key + "\" stands here twice");
            if (!Value(member, depth + 1)) return false;
            value.members.emplace_back(std::move(key), std::move(member));
            SkipBlanks();
            if (Take(',')) continue;
            return Take('}') || Fail("a comma or the end of the object is missing");
        }
    }

    bool List(Json& value, int depth) {
        value.kind = Json::Kind::List;
        ++at;
        for (;;) {
            SkipBlanks();
            if ((authored || value.items.empty()) && Take(']')) return true;
            // The item is read in place. The reference holds because deeper calls add to the
            // item's own vectors, not to this one.
            if (!Value(value.items.emplace_back(), depth + 1)) return false;
            SkipBlanks();
            if (Take(',')) continue;
            return Take(']') || Fail("a comma or the end of the list is missing");
        }
    }

    bool Hex4(uint32_t& code) {
        code = 0;
        const char* first = text.data() + at;
        // from_chars stops at the first sign that is no hex digit, so the pointer shows whether
        // all four were there. The length is tested first, to keep the reading inside the text.
        if (at + 4 > text.size() || std::from_chars(first, first + 4, code, 16).ptr != first + 4)
            return Fail("a broken \\u sign");
        at += 4;
        return true;
    }

    bool Text(std::string& out) {
        ++at;
        for (;;) {
            const size_t plain = text.find_first_of("\"\\\n", at);
            // Refusing a raw line break also keeps the line count right, since SkipBlanks is the
            // one place that counts.
            if (plain == std::string_view::npos || text[plain] == '\n') return Fail("a text has no end");
            out.append(text.substr(at, plain - at));
            at = plain + 1;
            if (text[plain] == '"') return true;
            if (!Escape(out)) return false;
        }
    }

    bool Escape(std::string& out) {
        // The two strings match by position: n, the sixth sign, gives the sixth meaning, a line
        // feed.
        static constexpr std::string_view signs = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        const char c = Peek();
        ++at;
        if (const size_t found = signs.find(c); found != std::string_view::npos) {
            out += meanings[found];
            return true;
        }
        uint32_t code = 0;
        if (c != 'u') return Fail("an unknown sign after a backslash");
        if (!Hex4(code)) return false;
        if (code >= 0xd800 && code < 0xdc00 && text.substr(at, 2) == "\\u") {
            uint32_t low = 0;
            at += 2;
            if (!Hex4(low)) return false;
            code =
                low >= 0xdc00 && low < 0xe000 ? 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00) : 0xfffd;
        } else if (code >= 0xd800 && code < 0xe000) {
            code = 0xfffd;  // an unpaired surrogate
        }
        AppendCharacter(out, code);
        return true;
    }

    bool Number(Json& value) {
        const char* first = text.data() + at;
        // Takes the whole run of number characters first, so that 1.5.2 is one broken number and
        // not 1.5 with something behind it. This also keeps inf and nan from reaching from_chars,
        // which would accept them.
        const char* last = text.data() + std::min(text.find_first_not_of("+-.0123456789eE", at), text.size());
        const std::string_view digits(first, last - first);
        if (digits.empty() || digits[0] == '+' || digits[0] == '.') return Fail("a value was expected here");
        if (digits.find_first_of(".eE") == std::string_view::npos) {
            value.kind = Json::Kind::Integer;
            const auto result = std::from_chars(first, last, value.integer);
            // An integer that doesn't fit into 64 bits falls through and is read as a double:
            // 12345678901234567890 becomes a Number of about 1.23e19.
            if (result.ec == std::errc() && result.ptr == last) return Advance(last);
        }
        value.kind = Json::Kind::Number;
        double number = 0;
        const auto result = std::from_chars(first, last, number);
        if (result.ptr != last) return Fail("a broken number");
        if (result.ec == std::errc::result_out_of_range) return Fail("a number beyond all bounds");
        value.number = number;
        return Advance(last);
    }
    bool Advance(const char* to) {
        at = to - text.data();
        return true;
    }

    std::string_view text;
    bool authored;
    size_t at = 0;
    int line = 1;
    std::string what;
};

Json::Json() = default;
Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

// Leaves the kind alone, so the value must already be a list; Write shows no items for another
// kind.
void Json::Add(Json item) { items.push_back(std::move(item)); }

// Doesn't look for the key: a doubled one would be stored and written twice, and Find would give
// the later.
void Json::Append(std::string key, Json value) { members.emplace_back(std::move(key), std::move(value)); }

// Goes through the float's shortest text, so that 0.1f is stored as the double 0.1 and written as
// such, not as 0.10000000149011612.
Json::Json(float value) : kind(Kind::Number) {
    const std::string shortest = NumberText(value);
    number = value;  // in case from_chars can't read the text
    std::from_chars(shortest.data(), shortest.data() + shortest.size(), number);
}

Json Json::List(std::vector<Json> items) {
    Json list;
    list.kind = Kind::List;
    list.items = std::move(items);
    return list;
}

Json Json::Object(std::vector<Member> members) {
    Json object;
    object.kind = Kind::Object;
    object.members = std::move(members);
    return object;
}

// The detour through double loses nothing, since a double holds every 32-bit integer exactly, the
// fallback included.
int Json::Int(int fallback) const { return ToInteger<int>(IsNumber() ? Double() : fallback); }

// An Integer is returned directly, because a double has 53 bits of precision and would turn
// 9007199254740993 into 9007199254740992.
int64_t Json::Long(int64_t fallback) const {
    if (kind == Kind::Integer) return integer;
    return kind == Kind::Number ? ToInteger<int64_t>(number) : fallback;
}

double Json::Double(double fallback) const {
    if (kind == Kind::Integer) return static_cast<double>(integer);
    return kind == Kind::Number ? number : fallback;
}

const Json* Json::Find(std::string_view key) const {
    // From the back, since of a doubled key the last one counts.
    const auto found = std::find_if(members.rbegin(), members.rend(),
                                    [&](const Member& member) { return member.first == key; });
    // The pointer leads into the members vector, so adding a member can invalidate it.
    return found == members.rend() ? nullptr : &found->second;
}

// A value that isn't an object has no members and gives null too, so json["a"]["b"] works even
// when "a" is missing.
const Json& Json::operator[](std::string_view key) const {
    const Json* member = Find(key);
    return member ? *member : Null();
}

// Of a doubled key, the last one is replaced, the same that Find returns. The kind isn't changed,
// so the value must already be an object for Write to show the member.
void Json::Set(std::string_view key, Json value) {
    if (const Json* member = Find(key))
        *const_cast<Json*>(member) = std::move(value);
    else
        Append(std::string(key), std::move(value));
}

// Ignores the line, but not the order of members. An Integer equals a Number of the same value, so
// 3 == 3.0; this matters after writing, since 3.0 is written as "3" and read back as an Integer.
bool Json::operator==(const Json& other) const {
    if (IsNumber() && other.IsNumber())
        return kind == other.kind
                   ? (kind == Kind::Integer ? integer == other.integer : number == other.number)
                   : Double() == other.Double();
    return kind == other.kind && (kind != Kind::Bool || integer == other.integer) && text == other.text &&
           items == other.items && members == other.members;
}

std::string Json::Write(int indent) const {
    std::string out;
    WriteTo(out, indent, 0);
    return out;
}

void Json::WriteTo(std::string& out, int indent, int depth) const {
    const auto newLine = [&](int level) {
        // A negative indent keeps everything on one line, while 0 still breaks lines. With 2, a
        // member of the outermost object gets two blanks and an item in a list below it four.
        if (indent >= 0) out.append("\n").append(static_cast<size_t>(level) * indent, ' ');
    };
    const auto separate = [&](bool first) {
        if (!first) out += ',';
        newLine(depth + 1);
    };
    switch (kind) {
        case Kind::Null:
            out += "null";
            break;
        case Kind::Bool:
            out += integer ? "true" : "false";
            break;
        case Kind::Integer:
            out += std::to_string(integer);
            break;
        case Kind::Number:
            // JSON has no form for infinity or NaN, so these are written as null and don't come
            // back as numbers.
            out += std::isfinite(number) ? NumberText(number) : "null";
            break;
        case Kind::Text:
            AppendQuoted(out, text);
            break;
        case Kind::List:
            out += '[';
            for (const Json& item : items) {
                separate(&item == &items.front());
                item.WriteTo(out, indent, depth + 1);
            }
            if (!items.empty()) newLine(depth);
            out += ']';
            break;
        case Kind::Object:
            out += '{';
            for (const Member& member : members) {
                separate(&member == &members.front());
                AppendQuoted(out, member.first);
                out += indent >= 0 ? ": " : ":";
                member.second.WriteTo(out, indent, depth + 1);
            }
            if (!members.empty()) newLine(depth);
            out += '}';
            break;
    }
}

std::optional<Json> Json::ParseAuthored(std::string_view text, Fault& fault) {
    return JsonParser(text, true).Run(fault);
}

// Drops the reason and the line of a fault; the caller just gets no value.
std::optional<Json> Json::Parse(std::string_view text) {
    Fault ignored;
    return JsonParser(text, false).Run(ignored);
}

}  // namespace engine
