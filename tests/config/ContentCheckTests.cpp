/*
 * Checks the content checker in two ways: small worlds with deliberate mistakes must give exactly
 * the expected faults, and the game's own content must give none. Most tests author files in a
 * TestWorld, call CheckContent and compare its faults as text, so wording, order and line numbers
 * are all pinned. Faults are ordered by file, then by line, then by message. Tests with a
 * TestPlatform read the shipped records and check rules that span many of them, such as the
 * distance between bosses. The small classes at the top exist so that authored files have
 * something to name.
 */
#include "core/config/ContentCheck.h"

#include <gtest/gtest.h>

#include "core/config/ConfigIndexManager.h"
#include "core/config/events/EventRewardListConfig.h"
#include "core/config/items/ItemConfig.h"
#include "core/config/level/EnemyGroupsConfig.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/scene/LayerUtil.h"
#include "engine/Object.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

// Gives templates a text field, so that a reference like "@shop.steal" can be checked. Its name
// must differ from the "SpokenWord" used below, which is meant to be unknown.
struct SpokenText : engine::Component {
    void Fields(engine::FieldList& f) { f(FIELDS(Text)); }
    std::string Text;
};
REGISTER_COMPONENT(SpokenText);

// Refers to another object by name. LostWay uses this to show what happens when a template leaves
// out the object that an inherited component points to.
class Signpost : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("Target", target); }
    engine::Ref<engine::Object> target;
};
REGISTER_COMPONENT(Signpost);

// A record that can refer to another of its kind. Together with "base" it makes the circles that
// the second test needs.
class Link : public engine::Record {
public:
    void Fields(engine::FieldList& f) { f("Next", next); }
    std::shared_ptr<Link> next;
};
REGISTER_RECORD(Link);

TEST(ContentCheckTest, FindsWhatIsWrong) {
    TestWorld test;
    // "sell" has two of the eight languages that "buy" has, and the report lists the six others.
    // "buy" is complete and must stay unmentioned.
    test.Author("texts/shop.json", R"({
        "buy": { "en": "Buy", "de": "Kaufen", "fr": "Acheter", "it": "Compra", "es": "Comprar",
                 "ru": "Купить", "pt": "Comprar", "ko": "구매" },
        "sell": { "en": "Sell", "de": "Verkaufen" } })");
    test.Author("templates/Shop.json", R"({
        "Title": { "SpokenText": { "Text": "@shop.buy" } },
        "Other": { "SpokenText": { "Text": "@shop.steal" } },
        "Badge": { "use": "Missing" },
        "Sign": { "SpokenWord": { "Text": "Sale" } } })");
    test.Author("templates/Way.json", R"({ "Signpost": { "Target": "Home" }, "Home": {} })");
    // Takes over Way but removes its "Home", the object that the Signpost points to. Way itself is
    // in order, so only LostWay is reported.
    test.Author("templates/LostWay.json", R"({ "use": "Way", "Home": null })");
    // The index below doesn't list this record either, yet no fault is expected for it, because
    // Event uses it as its base. Forgotten, which nothing refers to, is reported.
    test.Author("Config/Base.json", R"({ "type": "EnergyConfig", "Type": "EventEnergy", "Maximum": 100 })");
    test.Author("Config/Event.json", R"({ "base": "Config/Base",
        "IsRegenerating": true,
        "Regenerationtime": 5 })");
    test.Author("Config/Forgotten.json", R"({ "type": "EnergyConfig", "Type": "Energy" })");
    test.Author("Config/Sale.json", R"({ "type": "PromotionConfig", "Id": "sale", "Duration": 60 })");
    // Shares its Id with Sale. Only the later of the two files is reported, at the line of its
    // "Id".
    test.Author("Config/Sale2.json", R"({ "type": "PromotionConfig",
        "Id": "sale",
        "Condition": "sektor > 5" })");
    // Index 026 is for EnergyConfig. "Config/Gone" has no file and "Config/Sale" is a promotion,
    // and both get the same message. Index 012 below lists Sale, too, where it is right.
    test.Author("ConfigIndex/index_026.json", R"({ "type": "ConfigAssetIndex", "files": [
        "Config/Event",
        "Config/Gone",
        "Config/Sale" ] })");
    test.Author("ConfigIndex/index_012.json",
                R"({ "type": "ConfigAssetIndex", "files": [ "Config/Sale", "Config/Sale2" ] })");
    // The face uses corners 1 to 3 of a model that has none, so one line causes two faults: the
    // corner is unknown, and no face is left.
    test.Author("models/Rock.obj", "f 1 2 3");
    test.Author("sounds/Bang.ogg", "noise");
    test.Author("videos/Film.mp4", "noise");
    // Not an asset: 15 files are authored, and the report counts 14.
    test.Author("README.md", "for people");

    const ContentReport report = CheckContent();
    EXPECT_EQ(
        report.Text(),
        "Config/Event.json:1: \"RegenerationTime\" must be above 0 for an energy that regenerates\n"
        "Config/Event.json:3: unknown field \"Regenerationtime\"\n"
        "Config/Forgotten.json:1: the game won't find it: \"ConfigIndex/index_026\" doesn't list it\n"
        "Config/Forgotten.json:1: unknown value \"Energy\"\n"
        "Config/Global.json:1: the game can't do without it\n"
        "Config/Sale.json:1: its \"Condition\" must ask when or how often it ran, or it would begin again "
        "as soon as it ends\n"
        "Config/Sale.json:1: without a \"BannerReference\" it would open an empty list\n"
        "Config/Sale2.json:1: without a \"BannerReference\" it would open an empty list\n"
        "Config/Sale2.json:2: \"Config/Sale.json\" has the same \"Id\"\n"
        "Config/Sale2.json:3: there is no condition \"sektor\"\n"
        "ConfigIndex/index_026.json:3: \"Config/Gone\" isn't there, or is no EnergyConfig\n"
        "ConfigIndex/index_026.json:4: \"Config/Sale\" isn't there, or is no EnergyConfig\n"
        "models/Rock.obj:1: \"1\" is no corner of this model\n"
        "models/Rock.obj:1: this model has no faces\n"
        "sounds/Bang.ogg: can't be read as sound\n"
        "templates/LostWay.json:1: \"LostWay\": what \"Target\" refers to was left out or replaced\n"
        "templates/Shop.json:3: there is no text \"@shop.steal\"\n"
        "templates/Shop.json:4: there is no template \"Missing\"\n"
        "templates/Shop.json:5: nothing in \"SpokenWord\" is called \"Text\"\n"
        "texts/shop.json:4: \"sell\" isn't translated: fr it es ru pt ko\n"
        "videos/Film.mp4: the video can't be played\n"
        "14 assets, 21 faults\n");
}

TEST(ContentCheckTest, FindsRecordsThatInheritInACircle) {
    const auto faultsOf = [](const std::string& first, const std::string& second) {
        TestWorld test;
        test.Author("Config/A.json", "{\n" + first + " }");
        test.Author("Config/B.json", "{\n" + second + " }");
        std::string faults;
        for (const engine::Fault& fault : CheckContent().faults)
            if (fault.file != "Config/Global.json") faults += fault.Text() + "\n";
        return faults;
    };
    const std::string link = R"("type": "Link", "Next": )";
    // A plain reference can be completed later, but a base must be finished before the record that
    // builds on it. Here loading A leads to B, which needs A as its base while A is still
    // unfinished. The next case swaps the roles, and in the third both are bases, so both are
    // reported.
    EXPECT_EQ(faultsOf(link + R"("Config/B")", R"("base": "Config/A")"),
              "Config/B.json:2: \"Config/A\" needs this one, so it can't be its base\n");
    EXPECT_EQ(faultsOf(R"("base": "Config/B")", link + R"("Config/A")"),
              "Config/B.json:2: \"Config/A\" can't be loaded without this one\n");
    EXPECT_EQ(faultsOf(R"("base": "Config/B")", R"("base": "Config/A")"),
              "Config/A.json:2: \"Config/B\" can't be loaded without this one\n"
              "Config/B.json:2: \"Config/A\" can't be loaded without this one\n");
    EXPECT_EQ(faultsOf(link + R"("Config/B")", link + R"("Config/A")"), "")
        << "two records may refer to each other if neither is the other's base";
}

TEST(ContentCheckTest, FindsButtonsWhoseTextsDontMatch) {
    TestWorld test;
    test.Author("texts/dialogs.json", R"({
        "yes": { "en": "Yes", "de": "Einverstanden", "fr": "Oui", "it": "Sì", "es": "Sí", "ru": "Да", "pt": "Sim", "ko": "네" },
        "no": { "en": "No", "de": "Nein", "fr": "Non", "it": "No", "es": "No", "ru": "Нет", "pt": "Não", "ko": "아니요" } })");
    // The label may shrink from 50 to 10 and can't wrap, so a long word in a box 200 wide gets
    // small letters while a short one keeps large ones.
    test.Author("templates/Answer.json", R"({ "at": "size 200 100", "Button": {},
        "Label": { "Text": { "FontSize": 50, "SmallestSize": 10, "Wrap": false } } })");
    // The same two buttons serve all three templates, which differ only in how they are arranged
    // and whether their text size is shared. Of the eight languages only the German pair is far
    // enough apart in length to be reported.
    const std::string answers = R"("HorizontalGroup": { "Spacing": 20 },
        "No": { "use": "Answer", "Label.Text": "@dialogs.no" },
        "Yes": { "use": "Answer", "Label.Text": "@dialogs.yes" } })";
    test.Author("templates/Question.json", "{ " + answers);
    // A shared text size gives both labels the same letters, so this template must not appear
    // among the faults.
    test.Author("templates/EqualQuestion.json", R"({ "SharedTextSize": {}, )" + answers);
    // Replaces the ten letters of "Horizontal", which turns the group into a VerticalGroup.
    // Buttons above each other are compared just like those beside each other.
    test.Author("templates/Choice.json",
                "{ " + std::string(answers).replace(answers.find("Horizontal"), 10, "Vertical"));

    std::string faults;
    for (const engine::Fault& fault : CheckContent().faults)
        if (fault.file.starts_with("templates/")) faults += fault.Text() + "\n";
    const std::string complaint =
        ":1: de: \"Einverstanden\" has much smaller letters than \"Nein\" beside it\n";
    EXPECT_EQ(faults, "templates/Choice.json" + complaint + "templates/Question.json" + complaint);
}

TEST(ContentCheckTest, TheGamesOwnContentIsInOrder) {
    TestPlatform platform;
    util::LayerUtil::DefineLayers();
    const ContentReport report = CheckContent();
    EXPECT_TRUE(report.faults.empty()) << report.Text();
    // An empty or wrong folder would have no faults either, so some assets must have been looked
    // at.
    EXPECT_GT(report.assetCount, 0);
}

TEST(ContentTest, TheGameFindsSomethingOfEachKind) {
    TestPlatform platform;
    const engine::Assets assets;
    for (const engine::ClassInfo* info : engine::ClassInfo::All())
        if (ConfigIndexManager::IsIndexedType(info->name)) {
            // A missing index gives an empty list and no error, so a kind the game depends on
            // could vanish unnoticed without this.
            EXPECT_FALSE(ConfigIndexManager::GetIndexedFiles(info->name).empty()) << info->name;
        }
}

TEST(ContentTest, TheNextBossIsAlwaysInSight) {
    TestPlatform platform;
    const engine::Assets assets;
    for (const auto& way : ConfigIndexManager::LoadAll<EnemyGroupsConfig>()) {
        // Sector 0 counts as a boss, so the first real one must come by sector 9.
        int32_t lastBoss = 0;
        for (int32_t sector = 1; sector <= 2000; ++sector) {
            EXPECT_TRUE(way->GetEnemyGroup(sector)) << sector;
            if (way->HasBoss(sector)) lastBoss = sector;
            // Runs after lastBoss is updated, so a boss sector has distance 0. After a boss in
            // sector 10, sector 18 is 8 away and passes, while sector 19 must have a boss itself
            // or the distance would be 9.
            EXPECT_LT(sector - lastBoss, 9) << "the game looks for the next boss only 9 sectors ahead";
        }
    }
}

TEST(ContentTest, AllFragmentsTogetherReachTheLastRank) {
    TestPlatform platform;
    const engine::Assets assets;
    double fragments = 0;
    for (const auto& part : ConfigIndexManager::LoadAll<ShipPartConfig>())
        fragments += part->Modifier.MaxFragments();
    const auto achievement =
        engine::Assets::Load<AchievementConfig>("Config/Achievements/Collected_Fragments");
    ASSERT_TRUE(achievement);
    // The last rank may ask for at most as many fragments as all parts together can take, or no
    // player could ever reach it.
    EXPECT_LE(achievement->GetValue(AchievementRank::GoldUltimate), fragments);
}

TEST(ContentTest, EachItemHasAPictureForSmallPlaces) {
    TestPlatform platform;
    const engine::Assets assets;
    const auto items = ConfigIndexManager::LoadAll<ItemConfig>();
    // Without items the loop below would check nothing and still pass.
    EXPECT_FALSE(items.empty());
    for (const auto& item : items) EXPECT_TRUE(item->SmallImage) << item->Path();
}

TEST(ContentTest, RewardsBecomeThoseOfTheSingularity) {
    TestPlatform platform;
    const engine::Assets assets;
    // Loading a record again gives the same object, so the parts can be compared by pointer
    // further down.
    const auto part = [](const char* name) {
        return engine::Assets::Load<ShipPartConfig>("Config/ShipParts/" + std::string(name));
    };
    EventRewardListConfig list;
    // Both rewards start as one Scrap with a ship part. JetTwin must be exchanged for JetNova,
    // while TrailFlame has to stay as it is.
    for (const char* name : {"JetTwin", "TrailFlame"})
        list.RewardList.push_back(
            {1, {}, {{{{}, ConsumableItemType::Scrap, 1, part(name), 0}, EventRewardType::ShipParts}}});
    list.SetSingularityKey();
    list.SetSingularityParts();
    EXPECT_EQ(list.RewardList[0].Rewards[0].ItemType, ConsumableItemType::Singularity_Key);
    EXPECT_EQ(list.RewardList[0].Rewards[0].ShipPart, part("JetNova"));
    EXPECT_EQ(list.RewardList[1].Rewards[0].ShipPart, part("TrailFlame"));
}

TEST(ContentCheckTest, FindsWhatWouldOnlyShowInTheFight) {
    TestWorld test;
    test.Author("Config/Global.json", R"({ "type": "GlobalConfig" })");
    // The gun "nose" belongs to this enemy and not to the boss. The file has no CommandGroup,
    // which matters to Queen, who tries to run it as a group.
    test.Author("templates/Hornet.json", R"({ "Prefetchable": { "Id": "Hornet" },
        "Nose": { "ProjectileWeapon": { "Identifier": "nose" } } })");
    test.Author("templates/Queen.json", R"({ "Prefetchable": { "Id": "Queen" },
        "CommandGroup": { "Type": "Boss" },
        "StateMachine": { "CommandList": [
            { "Spawn": { "PrefabReference": "Hornet", "ActivateWeapons": false } },
            { "MoveOnSpline": { "Points": [[0, 0, 60], [0, 0, 20]] } },
            { "Label": "fight" },
            { "BossAction": { "ActionType": "ActivateWeapon", "Identifier": "nose" } },
            { "BossAction": { "ActionType": "ActivateWeapon", "Identifier": "tail" } },
            { "Jump": "figth" },
            { "SpawnSubCommandGroup": { "CommandGrpReference": "Hornet" } } ] } })");
    test.Author("templates/waves/Calm.json", R"({ "Prefetchable": { "Id": "Calm" },
        "CommandGroup": { "Type": "Default", "NextGroups": [{ "NextGroup": "Queen" }] },
        "StateMachien": {} })");
    // The only Spawn sits in an inactive object, so it doesn't count and the group brings no
    // enemy. Its settings are checked all the same, which is how the missing "RepeatCount" is
    // found.
    test.Author("templates/waves/Asleep.json", R"({ "Prefetchable": { "Id": "Asleep" },
        "CommandGroup": { "Type": "Default" },
        "Off": { "active": false, "StateMachine": { "Repeat": true, "CommandList": [{ "Spawn": "Hornet" }] } } })");
    // Changes single fields of Asleep by their paths. With the object active and a "RepeatCount"
    // of 2, two of the three faults disappear, and only the one about no sectors or event remains.
    test.Author("templates/waves/Awake.json", R"({ "use": "waves/Asleep", "Prefetchable.Id": "Awake",
        "CommandGroup.Type": "EliteBoss", "Off.active": true, "Off.StateMachine.RepeatCount": 2 })");
    // The conditions wait for NEW to be unset, but the script sets only OLD. NEW would stay unset
    // after the lesson, so it could start over at once.
    test.Author("templates/Lesson.json", R"({ "Prefetchable": { "Id": "Lesson" },
        "CommandGroup": { "Type": "Tutorial",
            "Conditions": "not tutorial(NEW) and tutorial(OLD) and sector >= 2" },
        "StateMachine": { "CommandList": [{ "SetTutorial": { "Key": "OLD", "BoolVal": true } }] } })");
    std::string text;
    for (const engine::Fault& fault : CheckContent().faults)
        if (fault.file.starts_with("templates/") && !fault.file.ends_with("Hornet.json"))
            text += fault.Text() + "\n";
    EXPECT_EQ(
        text,
        "templates/Lesson.json:1: the game won't find it: \"ConfigIndex/index_021\" doesn't list it\n"
        "templates/Lesson.json:1: the lesson sets no tutorial key that its conditions forbid: it would begin "
        "again and again\n"
        "templates/Queen.json:5: nothing moves with \"Speed\" 0\n"
        "templates/Queen.json:8: the boss has no gun \"tail\"\n"
        "templates/Queen.json:9: this script has no label \"figth\"\n"
        "templates/Queen.json:10: \"Hornet\" is no group\n"
        "templates/waves/Asleep.json:1: \"Repeat\" needs a \"RepeatCount\" above 0\n"
        "templates/waves/Asleep.json:1: no enemy comes with this group\n"
        "templates/waves/Asleep.json:1: no stretch of sectors and no event flies it\n"
        "templates/waves/Awake.json:1: no stretch of sectors and no event flies it\n"
        "templates/waves/Calm.json:1: no enemy comes with this group\n"
        "templates/waves/Calm.json:1: no stretch of sectors and no event flies it\n"
        "templates/waves/Calm.json:3: there is no component \"StateMachien\"; is it \"StateMachine\"?\n");
}

TEST(ContentCheckTest, FindsWhatIsOnlyWrongTogether) {
    TestWorld test;
    test.Author("Config/Global.json", R"({ "type": "GlobalConfig" })");
    test.Author("ConfigIndex/index_011.json",
                R"({ "type": "ConfigAssetIndex", "files": ["Config/Crate", "Config/Vault"] })");
    // Has the same "GooleId" as Vault. Both files are reported and each names the other, unlike
    // the promotions with the same "Id", where only the later file is.
    test.Author("Config/Crate.json",
                R"({ "type": "PremiumShopItemConfig", "Id": "crate", "GooleId": "crystals" })");
    test.Author("Config/Vault.json",
                R"({ "type": "PremiumShopItemConfig", "Id": "vault", "GooleId": "crystals" })");
    test.Author(
        "ConfigIndex/index_025.json",
        R"({ "type": "ConfigAssetIndex", "files": ["Config/Comet", "Config/Meteor", "Config/Eclipse"] })");
    test.Author("Config/Keys.json", R"({ "type": "EventRewardListConfig", "Id": "keys", "RewardList": [
        { "NeededTokens": 5, "Rewards": [{ "Type": "Items", "ItemType": "Scrap", "Amount": 1 }] } ] })");
    // The first stop lacks both things that a boss needs, and each is a fault of its own. The
    // second gives a currency where only items are allowed. Stops are counted from 1 in the
    // messages.
    test.Author("Config/Map.json", R"({ "type": "EventMapConfig", "MapStructure": [
        { "Type": "Boss" },
        { "Type": "RewardBox", "Rewards": [{ "Type": "Currency", "Currency": "Crystals", "Amount": 5 }] } ] })");
    // Every 4 weeks from week 1 gives 1, 5, 9, and every 6 weeks from week 3 gives 3, 9, so the
    // two events meet in week 9. The third text continues the JSON after "Token", which lets it
    // add "XPItem" as well: the tokens are equal and the XP items differ, so only the tokens are
    // reported.
    for (const auto& [name, weeks, own] : {std::tuple("Comet", R"("everyXWeeks": 4, "weekOffset": 1)",
                                                      R"("Supernova_Key", "XPItem": "Milkyway_EP")"),
                                           std::tuple("Meteor", R"("everyXWeeks": 6, "weekOffset": 3)",
                                                      R"("Supernova_Key", "XPItem": "DarkMoon_EP")")})
        test.Author("Config/" + std::string(name) + ".json",
                    std::string(R"({ "type": "EventConfig", "Id": ")") + name +
                        R"(", "Enabled": true, "useWeekBasedTiming": true, "WeekBasedTiming": { )" + weeks +
                        R"( }, "EventMapConfig": "Config/Map", "BossRewards": "Config/Keys", "Token": )" +
                        own + " }");
    // Two things clash with the reminder: the time window is in UTC, and the event isn't enabled.
    // Without "localNotification" neither would be reported.
    test.Author("Config/Eclipse.json", R"({ "type": "EventConfig", "Id": "Eclipse",
        "Timing": { "timings": [{ "TimeZone": "UTC", "StartTime": "2026-03-01", "EndTime": "2026-03-08" }] },
        "localNotification": "Config/Reminder", "EventMapConfig": "Config/Map", "BossRewards": "Config/Keys" })");
    test.Author("Config/Reminder.json",
                R"({ "type": "LocalNotificationConfig", "title": "@sky.now", "text": "@sky.now" })");
    test.Author("texts/sky.json", R"({ "now": { "en": "Now", "de": "Jetzt", "fr": "Maintenant", "it": "Ora",
        "es": "Ahora", "ru": "Сейчас", "pt": "Agora", "ko": "지금" } })");
    const std::string sameChest =
        " has the same \"Token\": what is left of one event opens the other's chest\n";
    std::string text;
    for (const engine::Fault& fault : CheckContent().faults)
        if (fault.file != "Config/Global.json") text += fault.Text() + "\n";
    EXPECT_EQ(text, "Config/Comet.json:1: \"Config/Meteor\"" + sameChest +
                        "Config/Comet.json:1: \"Config/Meteor\" takes place in the same weeks\n"
                        "Config/Crate.json:1: \"Config/Vault\" has the same \"GooleId\"\n"
                        "Config/Eclipse.json:1: a reminder comes by the player's own clock, so no window can "
                        "be in UTC\n"
                        "Config/Eclipse.json:1: a reminder comes for an event that is switched off\n"
                        "Config/Map.json:1: stop 1 of the map is a boss without a \"BossGroup\"\n"
                        "Config/Map.json:1: stop 1 of the map is a boss without a \"Picture\"\n"
                        "Config/Map.json:1: stop 2 of the map gives something else than items\n"
                        "Config/Meteor.json:1: \"Config/Comet\"" +
                        sameChest +
                        "Config/Meteor.json:1: \"Config/Comet\" takes place in the same weeks\n"
                        "Config/Vault.json:1: \"Config/Crate\" has the same \"GooleId\"\n");
}

TEST(ContentCheckTest, AnEventsChestTakesNoKeysForNothing) {
    TestWorld test;
    // The kind of the first reward is wrong for an event, whatever part it names. The second has
    // the right kind but doesn't say which part its 3 fragments are for.
    test.Author("Config/Chest.json", R"({ "type": "EventRewardListConfig", "Id": "chest", "RewardList": [
        { "NeededTokens": 50, "Rewards": [{ "Type": "UnlockedShipPart" }] },
        { "NeededTokens": 60, "Rewards": [{ "Type": "ShipParts", "Amount": 3 }] } ] })");
    std::string text;
    for (const engine::Fault& fault : CheckContent().faults)
        if (fault.file == "Config/Chest.json") text += fault.what + "\n";
    EXPECT_EQ(text,
              "an event can't give a whole part, only its fragments: \"ShipParts\"\n"
              "which ship part? \"ShipPart\" is missing\n");
}

TEST(ContentCheckTest, EachSectorHasOneBossInOneList) {
    TestWorld test;
    test.Author("templates/Queen.json", "{}");
    // Sector 9 names no boss and sector 5 comes twice. The second entry for 5 is a duplicate even
    // though it names the same boss.
    test.Author("Config/Bosses.json", R"({ "type": "SectorBossConfig", "bosses": [
        { "Sector": 5, "BossReference": "Queen" }, { "Sector": 9 }, { "Sector": 5, "BossReference": "Queen" } ] })");
    // Checks the content anew on each call, so the second call sees the file that was added in
    // between.
    const auto faults = [] {
        std::string text;
        for (const engine::Fault& fault : CheckContent().faults)
            if (fault.file != "Config/Global.json") text += fault.Text() + "\n";
        return text;
    };
    const std::string ofEntries =
        "Config/Bosses.json:1: Boss Sector Config for Sector 9 is null!\n"
        "Config/Bosses.json:1: Boss Sector contains duplicate Entry for Sector: 5\n";
    EXPECT_EQ(faults(), ofEntries);
    // Its list is empty, so it can't clash with a sector. Having a second file of this type is the
    // fault, and both files are reported for it.
    test.Author("Config/More.json", R"({ "type": "SectorBossConfig", "bosses": [] })");
    EXPECT_EQ(faults(), ofEntries +
                            "Config/Bosses.json:1: Found multiple Sector Boss Config\n"
                            "Config/More.json:1: Found multiple Sector Boss Config\n");
}

}  // namespace
}  // namespace velmora
