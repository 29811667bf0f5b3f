#include "gamedb/model/TutorialData.h"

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

}  // namespace velmora::transaction::db
