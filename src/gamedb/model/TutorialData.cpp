#include "gamedb/model/TutorialData.h"

#include "gamedb/model/StoredTimes.h"

namespace velmora::transaction::db {

namespace {

/// A tutorial value in the backend's JSON, which has no floating-point numbers or texts.
struct TutorialValue {
    GenericObjectJson json;

    void Fields(JsonFields& f) { f("c", json.c), f("vb", json.vb), f("vi", json.vi); }
};

}  // namespace

void TutorialData::Fields(BinaryFields& f) {
    f.Version(1);
    f(tutorialData);
}

void TutorialData::Fields(JsonFields& f) {
    OrderedMap<std::string, TutorialValue> values;
    if (f.IsReading()) tutorialData.Clear();
    for (const auto& [key, value] : tutorialData) values[key].json = GenericObjectJson::From(value);
    f.Data("values", values);
    if (!f.IsReading()) return;
    for (const auto& [key, value] : values)
        if (value.json.c >= 1 && value.json.c <= 3) tutorialData[key] = value.json.Value();
}

std::map<int32_t, int32_t> TutorialData::NumbersUnder(std::string_view prefix) const {
    std::map<int32_t, int32_t> numbers;
    for (const auto& [key, value] : tutorialData) {
        const auto* number = std::get_if<int32_t>(&value);
        if (!number || !key.starts_with(prefix)) continue;
        if (const auto name = ParseInt(std::string_view(key).substr(prefix.size()))) numbers[*name] = *number;
    }
    return numbers;
}

void TutorialData::Times(StoredTimes& times) {
    for (auto& [key, value] : tutorialData)
        if (auto* time = std::get_if<engine::DateTime>(&value); time && key != StoredTimes::kNoticed)
            times.Any(*time);
}

}  // namespace velmora::transaction::db
