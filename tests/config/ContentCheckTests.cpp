#include "core/config/ContentCheck.h"

#include <gtest/gtest.h>

#include "core/scene/LayerUtil.h"
#include "engine/Object.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

struct SpokenText : engine::Component {
    void Fields(engine::FieldList& f) { f("Text", Text); }
    std::string Text;
};
REGISTER_COMPONENT(SpokenText);

TEST(ContentCheckTest, FindsWhatIsWrong) {
    TestWorld test;
    test.Author("texts/shop.json", R"({
        "buy": { "en": "Buy", "de": "Kaufen", "fr": "Acheter", "it": "Compra", "es": "Comprar",
                 "ru": "Купить", "pt": "Comprar", "ko": "구매" },
        "sell": { "en": "Sell", "de": "Verkaufen" } })");
    test.Author("templates/Shop.json", R"({
        "unfinished": true,
        "Title": { "SpokenText": { "Text": "@shop.buy" } },
        "Other": { "SpokenText": { "Text": "@shop.steal" } },
        "Badge": { "use": "Missing" } })");
    test.Author("Config/Base.json", R"({ "type": "EnergyConfig", "Type": "EventEnergy", "Maximum": 100 })");
    test.Author("Config/Event.json", R"({ "base": "Config/Base",
        "IsRegenerating": true,
        "Regenerationtime": 5 })");
    test.Author("Config/Forgotten.json", R"({ "type": "EnergyConfig", "Type": "Energy" })");
    test.Author("Config/Sale.json", R"({ "type": "PromotionConfig", "Id": "sale" })");
    test.Author("Config/Sale2.json", R"({ "type": "PromotionConfig",
        "Id": "sale",
        "Condition": "sektor > 5" })");
    test.Author("ConfigIndex/index_026.json", R"({ "type": "ConfigAssetIndex", "files": [
        "Config/Event",
        "Config/Gone",
        "Config/Sale" ] })");
    test.Author("ConfigIndex/index_012.json",
                R"({ "type": "ConfigAssetIndex", "files": [ "Config/Sale", "Config/Sale2" ] })");
    test.Author("README.md", "for people");

    const ContentReport report = CheckContent();
    EXPECT_EQ(report.Text(),
              "Config/Event.json:1: \"RegenerationTime\" must be above 0 for an energy that regenerates\n"
              "Config/Event.json:3: unknown field \"Regenerationtime\"\n"
              "Config/Forgotten.json:1: the game won't find it: \"ConfigIndex/index_026\" doesn't list it\n"
              "Config/Forgotten.json:1: unknown value \"Energy\"\n"
              "Config/Sale2.json:2: \"Config/Sale.json\" has the same \"Id\"\n"
              "Config/Sale2.json:3: there is no condition \"sektor\"\n"
              "ConfigIndex/index_026.json:3: \"Config/Gone\" isn't there, or is no EnergyConfig\n"
              "ConfigIndex/index_026.json:4: \"Config/Sale\" isn't there, or is no EnergyConfig\n"
              "templates/Shop.json:4: there is no text \"@shop.steal\"\n"
              "templates/Shop.json:5: there is no template \"Missing\"\n"
              "texts/shop.json:4: \"sell\" isn't translated: fr it es ru pt ko\n"
              "9 assets, 11 faults, 1 unfinished template\n");
}

TEST(ContentCheckTest, TheGamesOwnContentIsInOrder) {
    TestPlatform platform;
    util::LayerUtil::DefineLayers();
    const ContentReport report = CheckContent();
    EXPECT_TRUE(report.faults.empty()) << report.Text();
    EXPECT_GT(report.assetCount, 0);
}

}  // namespace
}  // namespace velmora
