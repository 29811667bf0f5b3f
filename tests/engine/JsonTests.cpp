/*
 * Checks the JSON reader and writer: text that is read and written again comes out the same, a
 * fault in authored text is told with its line and reason, and broken or deeply nested input is
 * refused. Parse serves the first and last of these, while ParseAuthored fills a Fault and also
 * takes comments and trailing commas.
 */
#include "engine/Json.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Json, WritesBackWhatItReads) {
    for (const char* text : {R"({"b":1,"a":[true,false,null,-7,0.1,1e+300],"t":"\"\\\n\u0001Übung 한국어"})",
                             "[]", "{}", "9223372036854775807", "\"\"", "5e-324"}) {
        const auto value = Json::Parse(text);
        ASSERT_TRUE(value) << text;
        EXPECT_EQ(value->Write(), text);
        EXPECT_EQ(Json::Parse(value->Write(2)), value) << "the indented form reads back, too";
    }
    EXPECT_EQ(Json::Parse(R"("\ud83d\ude80")")->Text(), "🚀");
    EXPECT_EQ(Json(0.1f).Write(), "0.1") << "a float keeps its few digits";
}

TEST(Json, NamesTheLineOfAFault) {
    struct Case {
        const char* text;
        int line;
        const char* part;
    };
    for (const Case& c : {Case{"{\n \"a\": 1,\n \"a\": 2}", 3, "twice"}, Case{"{\n\"a\" 1}", 2, "colon"},
                          Case{"[1,\n\n2", 3, "end of the list"}, Case{"\"abc\n\"", 1, "no end"},
                          Case{"[1] 2", 1, "more text"}, Case{"[nul]", 1, "expected"},
                          Case{"", 1, "expected"}, Case{"[1.2.3]", 1, "number"}}) {
        Json::Fault fault;
        EXPECT_FALSE(Json::ParseAuthored(c.text, fault)) << c.text;
        EXPECT_EQ(fault.line, c.line) << c.text;
        EXPECT_NE(fault.what.find(c.part), std::string::npos) << fault.what;
    }
    Json::Fault fault;
    const auto value = Json::ParseAuthored("{ // why\n \"a\": [1, 2,],\n}", fault);
    ASSERT_TRUE(value) << fault.what;
    EXPECT_EQ((*value)["a"].Line(), 2);
}

TEST(Json, SurvivesHostileText) {
    EXPECT_FALSE(Json::Parse(std::string(100'000, '[')));
    EXPECT_FALSE(Json::Parse("\"\\"));
    EXPECT_FALSE(Json::Parse("\"\\u12"));
    EXPECT_FALSE(Json::Parse("1e999"));
    // Parse lets the last of two equal keys win, where ParseAuthored above reports the same thing
    // as a fault.
    EXPECT_EQ(Json::Parse(R"({"a":1,"a":2})")->operator[]("a").Int(), 2);
}

}  // namespace
}  // namespace engine
