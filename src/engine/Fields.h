#pragma once

// A class lists its fields once, and loading, checking and copying follow that list:
//
//     void Fields(FieldList& f) {
//         Base::Fields(f);
//         f.Required(FIELDS(Fill, Label));
//         f(FIELDS(FillSize));
//         f("Duration", seconds);  // under a name of its own
//     }
//
// How a type of field is read, written and copied is defined once, in its FieldTraits: below, or in the
// header that adds the type. A record's OnLoaded(), if it has one, is called after it was read or copied,
// to compute the members that it doesn't list.

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/EnumNames.h"
#include "engine/Json.h"
#include "engine/Ref.h"

/// Members that are authored under their own names. Stored and sent records write their keys out instead,
/// since those outlive the members' names.
#define FIELDS(...) #__VA_ARGS__, __VA_ARGS__

namespace engine {

class Object;

/// Something wrong in an authored file.
struct Fault {
    std::string file;
    int line = 0;  // 0: the whole file
    std::string what;
    std::string Text() const { return file + (line ? ":" + std::to_string(line) : "") + ": " + what; }
};
using Faults = std::vector<Fault>;

/// Reads fields from JSON. Authored files are read strictly: an unknown name is a fault. Received JSON is
/// read leniently: unknown names are ignored, and a value that doesn't fit the field leaves the default.
class FieldReader {
public:
    FieldReader() = default;  // for received records
    FieldReader(std::string file, Faults& faults) : file(std::move(file)), faults(&faults) {}

    bool IsStrict() const { return faults != nullptr; }
    void Report(const Json& where, std::string what) const;
    const std::string& File() const { return file; }

    /// The object whose fields are read; paths in references start here.
    Object* node = nullptr;

private:
    std::string file;
    Faults* faults = nullptr;
};

/// Maps each original to its copy while a tree is copied.
class FieldCopier {
public:
    void Add(const Living* from, Living* to) { copies.emplace(from, to); }
    /// None when the object isn't part of the copied tree.
    Living* CopyOf(const Living* from) const {
        const auto found = copies.find(from);
        return found == copies.end() ? nullptr : found->second;
    }
    /// The copy is for an asset that is based on the copied one: fields listed with Own keep their defaults.
    bool inherits = false;
    /// Whether a copied Ref pointed to an object that no longer exists.
    bool hasLost = false;

private:
    std::unordered_map<const Living*, Living*> copies;
};

/// Reads, writes and copies fields of one type. There is one instance for each type.
class FieldType {
public:
    virtual void Read(void* field, const Json& json, FieldReader& reader) const = 0;
    virtual Json Write(const void* field) const = 0;
    virtual void Copy(void* to, const void* from, FieldCopier& copier) const = 0;
    /// A new value of this type, for code that doesn't know the type at compile time.
    std::shared_ptr<void> Make() const;
    /// Reads a member of a field that is a record itself; false when there is none of that name.
    virtual bool ReadPath(void* field, std::string_view path, const Json& json,
                          FieldReader& reader) const = 0;

protected:
    ~FieldType() = default;

private:
    virtual void* New() const = 0;
    virtual void Delete(void* value) const = 0;
};

template <class T>
struct FieldTraits;

class FieldList;
template <class T>
const FieldList& FieldsOf();
template <class T>
void AfterLoading(T& record);

template <class T>
const FieldType& FieldTypeOf() {
    struct Type final : FieldType {
        void Read(void* field, const Json& json, FieldReader& reader) const override {
            FieldTraits<T>::Read(*static_cast<T*>(field), json, reader);
        }
        Json Write(const void* field) const override {
            return FieldTraits<T>::Write(*static_cast<const T*>(field));
        }
        void Copy(void* to, const void* from, FieldCopier& copier) const override {
            FieldTraits<T>::Copy(*static_cast<T*>(to), *static_cast<const T*>(from), copier);
        }
        void* New() const override { return new T(); }
        void Delete(void* value) const override { delete static_cast<T*>(value); }
        bool ReadPath(void* field, std::string_view path, const Json& json,
                      FieldReader& reader) const override {
            if constexpr (requires(T & record, FieldList & list) { record.Fields(list); }) {
                if (!FieldsOf<T>().ReadPath(field, path, json, reader)) return false;
                AfterLoading(*static_cast<T*>(field));
                return true;
            }
            return false;
        }
    };
    static const Type type;
    return type;
}

class FieldList {
public:
    struct Field {
        std::string name;
        std::ptrdiff_t offset;
        const FieldType* type;
        bool required = false;
        bool own = false;
    };

    explicit FieldList(const void* object) : object(static_cast<const char*>(object)) {}
    /// Fields() may ask which version of a stored record it lists; authored files always have the newest.
    int32_t Version() const { return std::numeric_limits<int32_t>::max(); }

    template <class... T>
    void operator()(const char* names, T&... members) {
        (Add(names, &members, FieldTypeOf<T>()), ...);
    }
    /// Authored files must set these fields, unless they inherit them.
    template <class... T>
    void Required(const char* names, T&... members) {
        ((Add(names, &members, FieldTypeOf<T>()).required = true), ...);
    }
    /// For values that belong to one asset alone, such as ids: assets based on it don't inherit them.
    template <class... T>
    void Own(const char* names, T&... members) {
        ((Add(names, &members, FieldTypeOf<T>()).own = true), ...);
    }

    const std::vector<Field>& All() const { return fields; }
    const Field* Find(std::string_view name) const;

    /// Reads the members of a JSON object. A fresh object must be given all required fields.
    void Read(void* target, const Json& json, FieldReader& reader, bool fresh) const;
    /// Reads one field, or with a dotted name a field of a field.
    bool ReadPath(void* target, std::string_view path, const Json& json, FieldReader& reader) const;
    Json Write(const void* source) const;
    void Copy(void* target, const void* source, FieldCopier& copier) const;

private:
    /// Takes the first of the names, which commas divide.
    Field& Add(const char*& names, const void* member, const FieldType& type);
    const char* object;
    std::vector<Field> fields;
};

/// The fields of a plain record.
template <class T>
const FieldList& FieldsOf() {
    static const FieldList list = [] {
        T sample{};
        FieldList fields(&sample);
        sample.Fields(fields);
        return fields;
    }();
    return list;
}

template <class T>
concept HasFields = requires(T& record, FieldList& fields) {
    record.Fields(fields);
};

template <class T>
void AfterLoading(T& record) {
    if constexpr (requires { record.OnLoaded(); }) record.OnLoaded();
}

/// Fills a plain record from received JSON.
template <HasFields T>
void ReadRecord(T& record, const Json& json) {
    FieldReader reader;
    FieldTraits<T>::Read(record, json, reader);
}
template <HasFields T>
Json WriteRecord(const T& record) {
    return FieldsOf<T>().Write(&record);
}

// ---- the types of fields ----

template <class T>
struct PlainFieldTraits {
    static void Copy(T& to, const T& from, FieldCopier&) { to = from; }
};

void ReadBool(bool& field, const Json& json, FieldReader& reader);
void ReadText(std::string& field, const Json& json, FieldReader& reader);
bool ReadNumber(double& field, const Json& json, FieldReader& reader);
/// False, with a fault, when it isn't a whole number from low to high.
bool ReadInteger(int64_t& field, const Json& json, FieldReader& reader, int64_t low, int64_t high);
void ReportUnknownValue(const Json& json, FieldReader& reader);

template <>
struct FieldTraits<bool> : PlainFieldTraits<bool> {
    static void Read(bool& field, const Json& json, FieldReader& reader) { ReadBool(field, json, reader); }
    static Json Write(bool field) { return field; }
};

template <>
struct FieldTraits<std::string> : PlainFieldTraits<std::string> {
    static void Read(std::string& field, const Json& json, FieldReader& reader) {
        ReadText(field, json, reader);
    }
    static Json Write(const std::string& field) { return field; }
};

template <class T>
requires std::is_floating_point_v<T>
struct FieldTraits<T> : PlainFieldTraits<T> {
    static void Read(T& field, const Json& json, FieldReader& reader) {
        double value = field;
        if (ReadNumber(value, json, reader)) field = static_cast<T>(value);
    }
    static Json Write(T field) { return field; }
};

template <class T>
requires(std::is_integral_v<T> && !std::is_same_v<T, bool>) struct FieldTraits<T> : PlainFieldTraits<T> {
    static void Read(T& field, const Json& json, FieldReader& reader) {
        constexpr int64_t high =
            sizeof(T) == 8 ? INT64_MAX : static_cast<int64_t>(std::numeric_limits<T>::max());
        int64_t value = 0;
        if (ReadInteger(value, json, reader, static_cast<int64_t>(std::numeric_limits<T>::min()), high))
            field = static_cast<T>(value);
    }
    static Json Write(T field) { return static_cast<int64_t>(field); }
};

/// Authored files give the value's name; programs write its number.
template <class T>
requires std::is_enum_v<T>
struct FieldTraits<T> : PlainFieldTraits<T> {
    static void Read(T& field, const Json& json, FieldReader& reader) {
        if (json.Is(Json::Kind::Text)) {
            if (const auto value = EnumFromName<T>(json.Text())) {
                field = *value;
                return;
            }
        } else if (json.Is(Json::Kind::Integer)) {
            const T value = static_cast<T>(json.Int());
            if (!reader.IsStrict() || !EnumName(value).empty()) {
                field = value;
                return;
            }
        }
        ReportUnknownValue(json, reader);
    }
    static Json Write(T field) { return static_cast<int>(field); }
};

template <class T>
struct FieldTraits<std::optional<T>> {
    static void Read(std::optional<T>& field, const Json& json, FieldReader& reader) {
        if (json.Is(Json::Kind::Null))
            field.reset();
        else
            FieldTraits<T>::Read(field.emplace(), json, reader);
    }
    static Json Write(const std::optional<T>& field) {
        return field ? FieldTraits<T>::Write(*field) : Json();
    }
    static void Copy(std::optional<T>& to, const std::optional<T>& from, FieldCopier& copier) {
        to.reset();
        if (from) FieldTraits<T>::Copy(to.emplace(), *from, copier);
    }
};

/// Read as a whole: an inherited list is replaced, not continued.
template <class T>
struct FieldTraits<std::vector<T>> {
    static void Read(std::vector<T>& field, const Json& json, FieldReader& reader) {
        if (!json.Is(Json::Kind::List)) {
            if (!json.Is(Json::Kind::Null)) reader.Report(json, "a list in [ ] belongs here");
            return;
        }
        field.clear();
        field.resize(json.Items().size());
        for (size_t i = 0; i < field.size(); ++i) FieldTraits<T>::Read(field[i], json.Items()[i], reader);
    }
    static Json Write(const std::vector<T>& field) {
        Json list = Json::List();
        for (const auto& item : field) list.Add(FieldTraits<T>::Write(item));
        return list;
    }
    static void Copy(std::vector<T>& to, const std::vector<T>& from, FieldCopier& copier) {
        if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>) {
            to = from;
        } else {
            to.clear();
            to.resize(from.size());
            for (size_t i = 0; i < from.size(); ++i) FieldTraits<T>::Copy(to[i], from[i], copier);
        }
    }
};

template <class T, size_t N>
struct FieldTraits<std::array<T, N>> {
    static void Read(std::array<T, N>& field, const Json& json, FieldReader& reader) {
        if (!json.Is(Json::Kind::List) || json.Items().size() != N)
            return reader.Report(json, "a list of " + std::to_string(N) + " values belongs here");
        for (size_t i = 0; i < N; ++i) FieldTraits<T>::Read(field[i], json.Items()[i], reader);
    }
    static Json Write(const std::array<T, N>& field) {
        Json list = Json::List();
        for (const T& item : field) list.Add(FieldTraits<T>::Write(item));
        return list;
    }
    static void Copy(std::array<T, N>& to, const std::array<T, N>& from, FieldCopier& copier) {
        for (size_t i = 0; i < N; ++i) FieldTraits<T>::Copy(to[i], from[i], copier);
    }
};

/// A record inside another one belongs to it and is copied with it.
template <HasFields T>
struct FieldTraits<T> {
    static void Read(T& field, const Json& json, FieldReader& reader) {
        if (json.Is(Json::Kind::Null)) return;
        FieldsOf<T>().Read(&field, json, reader, true);
        AfterLoading(field);
    }
    static Json Write(const T& field) { return FieldsOf<T>().Write(&field); }
    static void Copy(T& to, const T& from, FieldCopier& copier) {
        FieldsOf<T>().Copy(&to, &from, copier);
        AfterLoading(to);
    }
};

}  // namespace engine
