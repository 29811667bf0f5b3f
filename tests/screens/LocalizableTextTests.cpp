/*
 * Loads small authored templates and checks the text a player would see. LocalizableText fills the
 * string of the current language and hands it to the Text beside it, and TextIteratorBehaviour
 * then reveals that text letter by letter as frames pass. The language is global, so the fixture
 * sets English before a template is loaded and again when a test ends.
 */
#include <gtest/gtest.h>

#include "engine/Template.h"
#include "support/TestWorld.h"
#include "ui/LocalizableText.h"
#include "ui/TextIteratorBehaviour.h"

using engine::Callback;
using engine::Object;
using engine::Text;

namespace velmora {
namespace {

struct Texts : testing::Test {
    Texts() {
        LanguageManager::SetLanguage(SupportedLanguages::EN);
        test.Author("texts/t.json", R"({
            "hello": { "en": "Hi ##1##, ##1##! ##2##", "de": "Hallo ##1##. ##2##" },
            "story": { "en": "A <color=#ff0000>red</color> sun", "de": "Sonne" } })");
        test.Author("templates/hello.json",
                    R"({ "Canvas": {}, "LocalizableText": { "LocalizedText": "@t.hello" } })");
        test.Author("templates/story.json",
                    R"({ "Canvas": {}, "LocalizableText": { "LocalizedText": "@t.story" },
                                                 "TextIteratorBehaviour": { "Intervall": 0.0625 } })");
    }
    ~Texts() override { LanguageManager::SetLanguage(SupportedLanguages::EN); }
    Object& Make(const char* path) { return engine::Assets::Load<engine::Template>(path)->Instantiate(); }

    TestWorld test;
};

TEST_F(Texts, ValuesStayWhenTheLanguageChanges) {
    Object& hello = Make("hello");
    const Text& shown = *hello.Get<Text>();
    EXPECT_EQ(shown.GetText(), "Hi ##1##, ##1##! ##2##");
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    EXPECT_EQ(shown.GetText(), "Hallo ##1##. ##2##");
    auto& text = *hello.Get<LocalizableText>();
    text.SetText(3, 7);
    EXPECT_EQ(shown.GetText(), "Hallo 3. 7");
    LanguageManager::SetLanguage(SupportedLanguages::EN);
    // The values outlive the switch: 3 goes into both places of ##1## in the English string,
    // though the German one had a single place.
    EXPECT_EQ(shown.GetText(), "Hi 3, 3! 7");
    // One value replaces the earlier two, so ##2## shows up unfilled again. Escaping exchanges the
    // opening bracket, which keeps a player's name from acting as a tag.
    text.SetText(LocalizableText::EscapeMarkup("<size=900>Ann"));
    EXPECT_EQ(shown.GetText(), "Hi ‹size=900>Ann, ‹size=900>Ann! ##2##");
}

TEST_F(Texts, AreTypedLetterByLetter) {
    Object& story = Make("story");
    const Text& shown = *story.Get<Text>();
    int ended = 0;
    story.Get<TextIteratorBehaviour>()->IteratorEnded += Callback<>::Do([&] { ++ended; });
    EXPECT_EQ(shown.ShownLetters(), 0);
    EXPECT_EQ(shown.GetText(), "A <color=#ff0000>red</color> sun")
        << "the whole text is set before its letters appear";
    // At 0.0625 seconds a letter, 0.21875 seconds make 3.5 letters; the next 0.03125 seconds
    // complete the fourth.
    test.RunFrames(1, 0.21875f);  // three letters and a half
    EXPECT_EQ(shown.ShownLetters(), 3) << "tags don't count as letters";
    test.RunFrames(1, 0.03125f);
    EXPECT_EQ(shown.ShownLetters(), 4) << "time left over from the last frame counts";
    test.RunFrames(1, 5);
    EXPECT_GE(shown.ShownLetters(), shown.Letters().letters.size());
    test.RunFrames(2);
    EXPECT_EQ(ended, 1);
    LanguageManager::SetLanguage(SupportedLanguages::DE);
    EXPECT_EQ(shown.GetText(), "Sonne");
    EXPECT_GE(shown.ShownLetters(), 5) << "a change of language doesn't start the typing again";
}

}  // namespace
}  // namespace velmora
