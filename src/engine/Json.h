#pragma once

// One JSON value: what authored files, records on the wire and stored partitions are made of. Each value
// remembers the line it came from, so that a fault can be shown where it was written. Objects keep the order
// of their keys.

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

class Json {
public:
    enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, List, Object };
    using Member = std::pair<std::string, Json>;

    // Not inline: they are used everywhere, and would make up a large part of the program.
    Json();
    Json(const Json&);
    Json(Json&&) noexcept;
    Json& operator=(const Json&);
    Json& operator=(Json&&) noexcept;
    ~Json();
    Json(std::nullptr_t) {}
    Json(bool value) : kind(Kind::Bool), integer(value) {}
    Json(int value) : kind(Kind::Integer), integer(value) {}
    Json(int64_t value) : kind(Kind::Integer), integer(value) {}
    Json(double value) : kind(Kind::Number), number(value) {}
    Json(float value);  // written with the few digits that a float needs
    Json(std::string value) : kind(Kind::Text), text(std::move(value)) {}
    Json(std::string_view value) : Json(std::string(value)) {}
    Json(const char* value) : Json(std::string(value)) {}
    static Json List(std::vector<Json> items = {});
    static Json Object(std::vector<Member> members = {});

    Kind Type() const { return kind; }
    bool Is(Kind other) const { return kind == other; }
    bool IsNumber() const { return kind == Kind::Integer || kind == Kind::Number; }
    int Line() const { return line; }

    /// The value as that type; the fallback when it is something else. Numbers convert, saturating.
    bool Bool(bool fallback = false) const { return kind == Kind::Bool ? integer != 0 : fallback; }
    int Int(int fallback = 0) const;
    int64_t Long(int64_t fallback = 0) const;
    double Double(double fallback = 0) const;
    const std::string& Text() const { return text; }  // empty when it is no text

    const std::vector<Json>& Items() const { return items; }
    void Add(Json item);

    const std::vector<Member>& Members() const { return members; }
    const Json* Find(std::string_view key) const;
    /// The member of that name; a null value when there is none.
    const Json& operator[](std::string_view key) const;
    /// Adds a member, or replaces the one of that name in its place.
    void Set(std::string_view key, Json value);
    /// Adds a member that is known to be new.
    void Append(std::string key, Json value);

    /// One line without blanks; with an indent, readable text. Numbers read back to the same value.
    std::string Write(int indent = -1) const;
    bool operator==(const Json& other) const;

    struct Fault {
        int line = 0;
        std::string what;
    };
    /// For authored files: // comments and a comma after the last item are fine, a doubled key is a fault.
    static std::optional<Json> ParseAuthored(std::string_view text, Fault& fault);
    /// For received JSON, without these extras; of a doubled key the last one counts.
    static std::optional<Json> Parse(std::string_view text);

private:
    friend class JsonParser;
    void WriteTo(std::string& out, int indent, int depth) const;

    Kind kind = Kind::Null;
    int line = 0;
    union {
        int64_t integer = 0;
        double number;
    };
    std::string text;
    std::vector<Json> items;
    std::vector<Member> members;
};

/// The shortest text that reads back to the same number; with a decimal point in every locale.
std::string NumberText(double value);
std::string NumberText(float value);

}  // namespace engine
