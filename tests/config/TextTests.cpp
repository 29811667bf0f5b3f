/*
 * Checks how the game picks its language, looks up texts in authored tables and shows them, in
 * labels and letter by letter. Most tests write small JSON tables through TestWorld, bring a name
 * such as "@shop.buy" into a property or a template, and compare the shown text while
 * LanguageManager switches languages. The chosen language is static state, so the tests that
 * change it set English again at their end. Without that, a later test that expects English at its
 * start would depend on the order of the run.
 */
#include <gtest/gtest.h>

#include "core/texts/LanguageManager.h"
#include "core/texts/LocalizableTextProperty.h"
#include "core/texts/PreDefinedLocaManager.h"
#include "core/texts/TextIterator.h"
#include "core/texts/TextTable.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/ui/Text.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

TEST(LanguageTest, ThePlayersChoiceGoesBeforeThePhones) {
    TestPlatform platform;
    // This is a reference into the current platform, so each assignment below changes the phone
    // language that DetectLanguage sees.
    std::string& phone = engine::Platform::Current().language;
    phone = "ko";
    EXPECT_EQ(LanguageManager::DetectLanguage(), SupportedLanguages::KO);
    phone = "ja";
    EXPECT_EQ(LanguageManager::DetectLanguage(), SupportedLanguages::EN) << "the game has no Japanese texts";
    platform.files.Write("lang.dat", {});
    phone = "it";
    EXPECT_EQ(LanguageManager::DetectLanguage(), SupportedLanguages::IT) << "an empty file is ignored";

    // The event fires even when the language stays the same: two calls with DE count 2.
    int changes = 0;
    LanguageManager::LanguageChanged += engine::Callback<>::Do([&] { ++changes; });
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    // The callback refers to the local counter while the event is static, so it has to be gone
    // before this test returns.
    LanguageManager::LanguageChanged.Clear();
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(LanguageManager::Language(), SupportedLanguages::DE);
    EXPECT_EQ(LanguageManager::DetectLanguage(), SupportedLanguages::DE)
        << "the choice is stored for the next start";
    // The file holds one byte, the number of the language, and DE is 1. Renumbering
    // SupportedLanguages would change what stored files mean.
    EXPECT_EQ(platform.files.Read("lang.dat"), engine::Bytes{1});
    LanguageManager::SetLanguage(SupportedLanguages::EN);
}

TEST(TextTest, ShowsThePlayersLanguageOrEnglish) {
    TestWorld test;
    test.Author("texts/shop.json", R"({
        "buy": { "en": "Buy", "de": "Kaufen" },
        "wrong": { "de": "Nur", "xx": "?" }
    })");
    engine::LogRecorder log;
    engine::Faults faults;
    engine::FieldReader reader("x.json", faults);
    LocalizableTextProperty text;
    const auto read = [&](const char* authored) {
        engine::FieldTraits<LocalizableTextProperty>::Read(text, authored, reader);
    };
    read("@shop.buy");
    EXPECT_TRUE(faults.empty());
    EXPECT_EQ(text.LocalizedText(), "Buy");
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    EXPECT_EQ(text.LocalizedText(), "Kaufen");
    EXPECT_EQ(TextOf("shop.buy"), "Kaufen");
    EXPECT_EQ(TextOf("shop.sell"), "shop.sell") << "a text that is missing shows its name";
    LanguageManager::SetLanguage(SupportedLanguages::FR);
    EXPECT_EQ(text.LocalizedText(), "Buy") << "English replaces a missing translation";
    // Only LocalizedText falls back to English. GetText gives exactly what is stored for the
    // language, and an empty text for a missing translation or a number outside the list.
    EXPECT_EQ(text.GetText(SupportedLanguages::FR), "");
    EXPECT_EQ(text.GetText(static_cast<SupportedLanguages>(200)), "");
    LanguageManager::SetLanguage(SupportedLanguages::EN);
    LocalizableTextProperty sparse;
    // Texts is indexed by language number. Adding IT (3) first makes room for four entries, then
    // EN fills entry 0, and the two between stay empty.
    sparse.AddText(SupportedLanguages::IT, "Compra");
    sparse.AddText(SupportedLanguages::EN, "Buy");
    EXPECT_EQ(sparse.Texts, (std::vector<std::string>{"Buy", "", "", "Compra"}));

    // Each of these adds one fault: a key the table lacks, a table that doesn't exist, and a text
    // without the leading "@". The good read above added none, hence 3.
    for (const char* authored : {"@shop.sell", "@nowhere.buy", "Buy"}) read(authored);
    EXPECT_EQ(faults.size(), 3u);
    std::string problems;
    // Mistakes inside a table are gathered by the assets and not by the reader that asked for a
    // text, so they are compared separately here.
    for (const engine::Fault& fault : test.assets.Problems()) problems += fault.Text() + "\n";
    EXPECT_EQ(problems,
              "texts/shop.json:3: unknown language \"xx\"\n"
              "texts/shop.json:3: the English text is missing\n");
}

TEST(TextTest, LabelsFollowTheLanguage) {
    TestWorld test;
    test.Author("texts/shop.json", R"({ "buy": { "en": "Buy", "de": "Kaufen" } })");
    test.Author("templates/Button.json", R"({ "Text": { "Text": "@shop.buy" } })");
    const auto source = engine::Assets::Load<engine::Template>("Button");
    ASSERT_TRUE(source);
    // The label is instantiated once and kept by reference, so the checks below prove that an
    // existing label changes its text with the language.
    const engine::Text& label = *source->Instantiate().Get<engine::Text>();
    EXPECT_EQ(label.GetText(), "Buy");
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    EXPECT_EQ(label.GetText(), "Kaufen");
    LanguageManager::SetLanguage(SupportedLanguages::EN);
    EXPECT_EQ(label.GetText(), "Buy");
}

TEST(TextTest, LabelsTakeTheirTextFromRecordsWhenTheyAppear) {
    TestWorld test;
    test.Author("texts/shop.json", R"({ "buy": { "en": "Buy", "de": "Kaufen" }, "max": { "en": "Max" } })");
    test.Author("Max.json", R"({ "type": "PredefinedLocaConfig", "id": "MAX", "Text": "@shop.max" })");
    test.Author("ConfigIndex/index_030.json", R"({ "type": "ConfigAssetIndex", "files": [ "Max" ] })");
    test.Author("templates/Own.json", R"({ "Text": {}, "LocalizableTextmeshPro": { "Text": "@shop.buy" } })");
    test.Author(
        "templates/Known.json",
        R"({ "Text": {}, "LocalizableTextmeshPro": { "isPreDefined": true, "PreDefinedId": "MAX" } })");
    // The records have to be loaded before "Known" is instantiated. The path runs from the index
    // to the file "Max", to the record with the id "MAX", to "@shop.max", and ends at the text
    // "Max".
    engine::RunToEnd(PreDefinedLocaManager::Instance().InitCo());
    const auto make = [](const char* path) -> engine::Object& {
        return engine::Assets::Load<engine::Template>(path)->Instantiate();
    };
    EXPECT_EQ(make("Known").Get<engine::Text>()->GetText(), "Max");
    engine::Object& own = make("Own");
    EXPECT_EQ(own.Get<engine::Text>()->GetText(), "Buy");
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    // Switching the object off and on makes the component fetch its text again, now in German.
    // What the label shows between the language change and this point is left open.
    own.SetActive(false);
    own.SetActive(true);
    EXPECT_EQ(own.Get<engine::Text>()->GetText(), "Kaufen");
    LanguageManager::SetLanguage(SupportedLanguages::EN);
}

TEST(TextIteratorTest, TypesLetterByLetterAndKeepsTagsClosed) {
    // A tag costs no step of its own while a letter follows: "<color=red>" arrives together with
    // "b", and "</color>" together with "d". Tags still open are closed in every step. A tag at
    // the very end does take a step, so the last two texts of the "é" case are equal. Something
    // that is no complete tag, such as "<b=" or "<3>", is typed letter by letter. "é" is one step
    // although it has two bytes.
    const struct {
        const char* text;
        std::vector<std::string> steps;
    } cases[] = {
        {"a<color=red>bc</color>d",
         {"a", "a<color=red>b</color>", "a<color=red>bc</color>", "a<color=red>bc</color>d"}},
        {"é<size=2><color=red>ü</color></size>",
         {"é", "é<size=2><color=red>ü</color></size>", "é<size=2><color=red>ü</color></size>"}},
        {"a<size=2>", {"a", "a<size=2></size>"}},
        {"a<b=", {"a", "a<", "a<b", "a<b="}},
        {"1<2<size=3>a</size>", {"1", "1<", "1<2", "1<2<size=3>a</size>", "1<2<size=3>a</size>"}},
        {"<3>", {"<", "<3", "<3>"}},
        {"", {}},
    };
    for (const auto& [text, steps] : cases) {
        TextIterator typed(text);
        for (const std::string& step : steps) {
            EXPECT_TRUE(typed.next()) << text;
            EXPECT_EQ(typed.Current(), step);
        }
        // Showing the last letter isn't the end yet. EndReached turns true only after a call of
        // next() has found nothing more, which for the empty text is the first call.
        EXPECT_FALSE(typed.EndReached());
        EXPECT_FALSE(typed.next()) << text;
        EXPECT_TRUE(typed.EndReached());
    }
}

}  // namespace
}  // namespace velmora
