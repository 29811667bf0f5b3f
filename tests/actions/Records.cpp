/*
 * Holds the samples against which the stored forms of transactions are tested: each gives a kind,
 * its content as JSON and the same content as bytes. Functions for the single areas return their
 * samples, Records() joins them into one table, and Record::Stored() puts the common head before a
 * body. Both forms are written down separately, so a mistake in one shows against the other. Made
 * turns its arguments into bytes by their C++ type, which makes the type of each literal part of
 * the format: 3 takes four bytes and 3.0 takes eight.
 */
#include "actions/Records.h"

#include "model/Bytes.h"

namespace velmora::transaction {

namespace {

using Type = TransactionV1Type;
using engine::Bytes;

// For fields of a single byte. A plain int would take four and shift all that follows, so the
// record would no longer be filled exactly.
uint8_t B(int byte) { return static_cast<uint8_t>(byte); }
// 86400.5 seconds, to show which forms keep a fraction: the bytes do, the JSON of
// OfflineProgression does, and that of Suspend cuts it to 86400.
const engine::DateTime kHalfPast = Day(1) + engine::TimeSpan::FromSeconds(0.5);

std::vector<Record> Sector() {
    // A list starts with its number of entries, then key and value follow in turn: parts is one
    // entry, wing with 3, and techs is two, for the slots 0 and 2. Such pieces go into a larger
    // body as they are.
    const Bytes parts = Made(1, "wing", 3), techs = Made(2, 0, "bomb", 2, "laser");
    // CompleteSector has a scrap number where CompleteSector_v2 has its list of items. The items
    // 17 and 3 aren't sorted in either form, so their order must survive.
    return {
        {Type::KillLevelEnemy, R"("cr":2.5,"en":3,"c":2,"dbi":1,"te":0.25)", Made(2.5, 3, B(2), B(1), 0.25)},
        {Type::CompleteSector_v2,
         R"("cr":100,"dm":8,"sp":[{"p":"wing","c":3}],"it":[{"k":17,"v":5},{"k":3,"v":1}],)"
         R"("te":[{"k":0,"v":"bomb"},{"k":2,"v":"laser"}],"td":[{"k":"moon","v":4}],"bo":true)",
         Made(100.0, 8.0, parts, 2, 17, 5, 3, 1, techs, 1, "moon", 4, true)},
        {Type::CompleteSector,
         R"("cr":100,"dm":8,"sp":[{"p":"wing","c":3}],"sc":6,)"
         R"("te":[{"k":0,"v":"bomb"},{"k":2,"v":"laser"}],"bo":true)",
         Made(100.0, 8.0, parts, 6, techs, true)},
        {Type::BossFailed, R"("te":1.5)", Made(1.5)},
        {Type::DimensionJump, R"("di":2,"se":12,"dm":100,"fa":1.5,"it":[{"it":2,"co":3}])",
         Made(2, 12, 100.0, 1.5, 1, 2, 3)},
    };
}

std::vector<Record> FightItems() {
    // UseTech stores the time before the id, the reverse of its JSON, and AssignTech ends with its
    // increment while the JSON begins with it. ReduceBountyRush has no content, so its record ends
    // after the common head.
    return {
        {Type::UseRepairKit, R"("wi":false,"co":25)", Made(false, 25.0)},
        {Type::UseRepairKit, R"("wi":true,"co":0)", Made(true, 0.0)},
        {Type::UseHyperDrive, R"("it":2,"ta":120,"et":4)", Made(2, 120.0, 4.0)},
        {Type::UseDoubleCreditsItem, R"("it":14,"ta":60,"et":4,"ad":true)", Made(14, 60.0, 4.0, true)},
        {Type::UseDoubleMGDamageItem, R"("it":1,"ta":60,"et":4,"ad":false)", Made(1, 60.0, 4.0, false)},
        {Type::UseBountyRush, R"("it":4,"co":7)", Made(4, 7)},
        {Type::ReduceBountyRush, "", {}},
        {Type::UseTech, R"("te":[{"id":"bomb","ts":86400},{"id":"laser","ts":172800}])",
         Made(2, Day(1), "bomb", Day(2), "laser")},
        {Type::AssignTech, R"("dbi":1,"te":[{"s":1,"id":"<empty>"}])", Made(1, 1, "<empty>", B(1))},
        {Type::AssignTech, R"("dbi":1,"te":[{"s":0,"id":"bomb"},{"s":1,"id":"laser"}])",
         Made(2, 0, "bomb", 1, "laser", B(1))},
    };
}

std::vector<Record> Session() {
    // Both offline versions share this JSON and the body below, which leaves the type number in
    // the head to tell them apart.
    const std::string json =
        R"("cr":50,"ad":true,"dm":2,"kb":3.5,"ke":40,"se":15,"ks":2,"it":30,"tis":86400.5,"sc":6,)"
        R"("fr":[{"id":"wing","c":3}],"dh":true,"tw":true,"twit":11)";
    const Bytes body =
        Made(50.0, true, 2.0, 3.5, 40.0, 15, 2, 30.0, kHalfPast, 6, 1, "wing", 3, true, true, 11);
    // The time of Session isn't in its body. It comes from the head: 20000 days of 86400 seconds
    // are 1728000000.
    return {
        {Type::OfflineProgression, json, body},
        {Type::OfflineProgression_v2, json, body},
        {Type::Suspend, R"("tis":86400)", Made(kHalfPast)},
        {Type::Suspend_v2, R"("tis":86400)", Made(kHalfPast)},
        {Type::Session, R"("ty":1,"time":1728000000)", Made(1)},
    };
}

std::vector<Record> InitGame() {
    // Each version appends to the one before. B(0) stands for a null text. The 86400 of v4 is an
    // int of whole seconds, so Day(1), a DateTime, would not give the same bytes.
    return {
        {Type::InitGame, R"("v":1)", Made(1)},
        {Type::InitGame_v2, R"("v":1,"ab":"b")", Made(1, "b")},
        {Type::InitGame_v3, R"("v":1,"ab":"b","pl":"Linux","ir":null)", Made(1, "b", "Linux", B(0))},
        {Type::InitGame_v4, R"("v":1,"ab":"b","pl":"Linux","ir":"","time":86400)",
         Made(1, "b", "Linux", "", 86400)},
    };
}

// Where a kind that can be merged has a second sample, it shares a key with the first, property 3
// or part type 2, so the merge test meets an entry that is already there.
std::vector<Record> Hangar() {
    // The first body is spelled out to pin down what Made must produce: the count 1 in four bytes,
    // property 3 in one, 5 in four, 1000 as a little-endian double (0x408F400000000000) and the
    // increment. SelectShipPart and UseBooster show an increment in JSON that their bodies don't
    // store.
    return {
        {Type::UpgradeShipProperty, R"("up":[{"t":3,"s":5}],"dbi":1,"co":1000)",
         Bytes{1, 0, 0, 0, 3, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0x40, 0x8F, 0x40, 1}},
        {Type::UpgradeShipProperty, R"("up":[{"t":0,"s":2},{"t":3,"s":1}],"dbi":1,"co":500)",
         Made(2, B(0), 2, B(3), 1, 500.0, B(1))},
        {Type::SelectShipPart, R"("dbi":1,"pa":[{"t":2,"id":"wing"}],"st":[{"t":0,"s":6},{"t":1,"s":1}])",
         Made(1, 2, "wing", 2, 0, 6, 1, 1)},
        {Type::SelectShipPart, R"("dbi":1,"pa":[{"t":2,"id":"fin"}],"st":[{"t":0,"s":2}])",
         Made(1, 2, "fin", 1, 0, 2)},
        {Type::MarkShipPart, R"("id":"wing","t":2)", Made("wing", 2)},
        {Type::MarkTech, R"("id":"bomb")", Made("bomb")},
        {Type::UseBooster,
         R"("dbi":1,"co":[{"it":15,"co":2}],"pa":[{"id":"wing","co":3},{"id":"jet","co":1}])",
         Made(1, 15, 2, 2, "wing", 3, "jet", 1)},
        {Type::BuyDarkMatterUpgrade, R"("dbi":1,"dm":30,"up":[{"t":7,"co":2}])", Made(30.0, 1, 7, 2, B(1))},
    };
}

std::vector<Record> Profile() {
    // The JSON of a value has a field for each type, and c says which one counts: 1 for bool, 2
    // for int, 3 for a time, 4 for double. Here c is 4 and vd holds the 0.5.
    const std::string half = R"({"k":"sfxVolume","v":{"c":4,"vb":false,"vi":0,"vs":"<EMPTY>","vd":0.5}})";
    const std::string fps = R"({"k":"capFps","v":{"c":1,"vb":true,"vi":0,"vs":"<EMPTY>","vd":0}})";
    // A default DateTime appears in JSON as -2147483648, the smallest int32. SetTutorial writes
    // just c, vb and vi, with a time as seconds in vi. Rating stores its time before the answer.
    return {
        {Type::SetSettings, R"("dbi":1,"se":[)" + half + "," + fps + "]",
         Made(2, "sfxVolume", GenericValue(0.5), "capFps", GenericValue(true), B(1))},
        {Type::SetSettings, R"("dbi":1,"se":[)" + fps + "]", Made(1, "capFps", GenericValue(true), B(1))},
        {Type::SetTutorial, R"("c":1,"key":"seen","vb":true,"vi":0)", Made("seen", GenericValue(true))},
        {Type::SetTutorial, R"("c":3,"key":"day","vb":false,"vi":86400)", Made("day", GenericValue(Day(1)))},
        {Type::SetPlayerName, R"("dbi":1,"na":"Ada")", Made("Ada", B(1))},
        {Type::SetPlayerName, R"("dbi":1,"na":"Ben")", Made("Ben", B(1))},
        {Type::MarkPromoPopup, R"("time":-2147483648)", Made(engine::DateTime())},
        {Type::ActivatePromo, R"("id":"spring","st":86400,"en":172800)", Made("spring", Day(1), Day(2))},
        {Type::DeactivatePromo, R"("id":"spring","time":86400)", Made("spring", Day(1))},
        {Type::Rating, R"("r":3,"t":86400)", Made(Day(1), 3)},
        {Type::AcceptDSGVO, R"("ac":true)", Made(true)},
    };
}

std::vector<Record> Tracking() {
    // The f matters: 1.5f takes four bytes, 1.5 would take eight. The braces in Attribution_v2 are
    // text, not a nested object.
    return {
        {Type::TrackAdId, R"("id":"a-1")", Made("a-1")},
        {Type::TrackAppsFlyerId, R"("id":"f-1")", Made("f-1")},
        {Type::TrackPlayerId, R"("id":"ID_0")", Made("ID_0")},
        {Type::Attribution, R"("da":null)", Made(B(0))},
        {Type::Attribution_v2, R"("pr":"ads","da":"{}")", Made("ads", "{}")},
        {Type::CustomTracking, R"("id":"view_pack","va":1.5)", Made("view_pack", 1.5f)},
        {Type::UserBehaviour, R"("pa":"x")", Made("x")},
    };
}

std::vector<Record> Research() {
    // Durations are floats but costs are doubles. Whole numbers lose their decimal point in JSON,
    // so 3600.0f appears as 3600.
    return {
        {Type::StartResearch,
         R"("ca":"OffenseResearch","id":"laser","st":86400,"du":3600,"co":[{"k":26,"v":5}])",
         Made("OffenseResearch", "laser", Day(1), 3600.0f, 1, 26, 5)},
        {Type::SpeedupResearch, R"("ca":"OffenseResearch","ex":1800,"ct":1,"cu":1,"it":26,"co":12.5)",
         Made("OffenseResearch", 1800.0f, 1, 1, 26, 12.5)},
        {Type::SpeedupResearch, R"("ca":"OffenseResearch","ex":0.5,"ct":2,"cu":0,"it":26,"co":3)",
         Made("OffenseResearch", 0.5f, 2, 0, 26, 3.0)},
        {Type::ClaimResearch, R"("ca":"OffenseResearch","id":"laser","time":86400)",
         Made("OffenseResearch", "laser", Day(1))},
        {Type::TechtreeUpgrade, R"("id":"laser","co":[{"k":26,"v":5}])", Made("laser", 1, 26, 5)},
    };
}

std::vector<Record> Cheats() {
    // Crystals are an int where credits and dark matter are doubles, so the bodies differ in width
    // as well as in value.
    return {
        {Type::CHEAT_FinishSector, R"("en":3,"cr":2.5)", Made(3, 2.5)},
        {Type::CHEAT_SetCrystals, R"("co":3)", Made(3)},
        {Type::CHEAT_SetCredits, R"("co":2.5)", Made(2.5)},
        {Type::CHEAT_SetDarkMatter, R"("co":2.5)", Made(2.5)},
        {Type::CHEAT_SetItems, R"("it":[{"it":3,"co":9}],"dbi":1)", Made(1, 3, 9, B(1))},
        {Type::CHEAT_SetShipConfig, R"("up":[{"k":3,"v":9}],"fr":[{"k":"wing","v":2}],"dbi":1)",
         Made(1, 3, 9, 1, "wing", 2, B(1))},
        {Type::CHEAT_ResetEventProgress, R"("id":"moon","time":86400)", Made("moon", Day(1))},
    };
}

std::vector<Record> PremiumPurchases() {
    const Bytes goods = Made(2, "pack", "com.pack", "t-1", 50.0, 7.0, 1, 3, 2), energy = Made(1, 1, 5);
    // The JSON is cut into pieces because later versions put fields between them. The re text
    // stands early here, but in the body it comes after the items, and after pb where there is
    // one.
    const std::string head = R"("sid":2,"pid":"pack","spid":"com.pack","tid":"t-1","re":"{}","cr":50,"dm":7,)"
                             R"("it":[{"it":3,"co":2}],)";
    // The time repeats that of the head, etime is the Day(1) in the body, and serverState has no
    // bytes of its own.
    const std::string time = R"("time":1728000000,)", etime = R"("etime":86400,)",
                      state = R"("serverState":"<UNKNOWN>")", price = R"(,"tc":"EUR","tp":499)";
    return {
        {Type::PremiumPurchase, head + time + state, Made(goods, "{}")},
        {Type::PremiumPurchase_v2, head + R"("pb":2,)" + time + state, Made(goods, 2, "{}")},
        {Type::PremiumPurchase_v3, head + R"("pb":2,)" + time + state + price,
         Made(goods, 2, "{}", "EUR", 499)},
        {Type::PremiumPurchase_v4, head + R"("en":[{"it":1,"co":5}],"pb":2,)" + time + etime + state + price,
         Made(goods, energy, Day(1), 2, "{}", "EUR", 499)},
        {Type::PremiumPurchase_v5,
         head + R"("en":[{"it":1,"co":5}],"fr":[{"k":"wing","v":3}],"pb":2,)" + time + etime + state + price,
         Made(goods, energy, 1, "wing", 3, Day(1), 2, "{}", "EUR", 499)},
    };
}

std::vector<Record> Shop() {
    // Serves both chest versions. The first also stores Day(1) after pt, which the JSON leaves
    // out, so the byte comparison is the one that would notice its loss.
    const std::string chest = R"("id":"MineralChest_big","pt":1,"cit":39,"ca":2,"re":[{"k":26,"v":5}])";
    return {
        {Type::BuyShopBundle, R"("sid":"kits","cu":1,"co":25.5,"it":[{"t":3,"co":2}])",
         Made("kits", 1, 25.5, 1, 3, 2)},
        {Type::BuyMineralChest, chest, Made("MineralChest_big", 1, Day(1), 39, 2.0, 1, 26, 5)},
        {Type::BuyMineralChest_v2, chest, Made("MineralChest_big", 1, 39, 2.0, 1, 26, 5)},
    };
}

std::vector<Record> FreeRewards() {
    // The t of a chest is a single byte among four-byte numbers, and OpenChest_v2 stores etime
    // before co. FreeCrystalsAdViewed has its increment at the start of the body, not at the end
    // like BuyDarkMatterUpgrade.
    return {
        {Type::OpenChest, R"("ad":true,"t":1,"cu":0,"it":17,"co":3.5,"time":1728000000)",
         Made(true, B(1), 0, 17, 3.5)},
        {Type::OpenChest_v2, R"("ad":true,"t":2,"cu":0,"it":0,"et":1,"co":3,"time":1728000000,"etime":86400)",
         Made(true, B(2), 0, 0, 1, Day(1), 3.0)},
        {Type::SetCurrentChest, R"("id":"gold")", Made("gold")},
        {Type::DailyReward, R"("t":2,"it":17,"co":6,"lt":86400)", Made(2, 17, 6.0, Day(1))},
        {Type::WheelOfFortune,
         R"("id":"daily","ld":86400,"dt":1,"cit":19,"cia":2,"rt":1,"rc":0,"rit":3,"ra":1)",
         Made("daily", Day(1), 1, 19, 2, 1, 0, 3, 1.0)},
        {Type::WheelOfFortune,
         R"("id":"daily","ld":86400,"dt":0,"cit":0,"cia":0,"rt":0,"rc":2,"rit":0,"ra":2.5)",
         Made("daily", Day(1), 0, 0, 0, 0, 2, 0, 2.5)},
        {Type::FreeCrystalsAdViewed, R"("dbi":1,"cr":10,"tl":[86400])", Made(B(1), 10.0, 1, Day(1))},
    };
}

std::vector<Record> TakenRewards() {
    // ItemConverter stores ctx first although its JSON has it last. The achievement's 25 is an
    // int, while the 5.0 of the two rewards is a double.
    return {
        {Type::TakeAchievement, R"("id":"kills","cr":25)", Made("kills", 25)},
        {Type::MarkAchievement, R"("id":"kills","ra":4)", Made("kills", 4)},
        {Type::ObjectiveReward, R"("t":"bosses","co":5)", Made("bosses", 5.0)},
        {Type::OneTimeReward, R"("id":"welcome","cr":5)", Made("welcome", 5.0)},
        {Type::ItemConverter, R"("st":26,"sa":5,"dt":27,"da":1,"ctx":"MineralConverter")",
         Made("MineralConverter", 26, 5, 27, 1)},
        {Type::ScrapConverter, R"("sc":10,"it":15,"co":1)", Made(10, 15, 1)},
    };
}

std::vector<Record> EventFights() {
    const Bytes energy = Made(1, 2.5f, Day(1)), friendShip = Made("ada", Day(2)), rewards = Made(1, 3, 2);
    // The et field is kept out of cost because v5 writes epdt between et and ea.
    const std::string cost = R"("ea":2.5,"etime":86400)", ship = R"("fid":"ada","ftime":172800)",
                      gifts = R"("ir":[{"k":3,"v":2}],"bri":1,)";
    // From v3 on the body grows in the middle: v3 adds 44 after the 20, v4 puts 30 between the
    // two, and v5 adds 47 behind them. The JSON has epit before ep instead. EventBossDestroyed has
    // neither gifts nor a friend.
    return {
        {Type::EventBossDamage, R"("id":"moon","da":12.5,"et":1,)" + cost + "," + ship,
         Made("moon", 12.5, energy, friendShip)},
        {Type::EventBossDestroyed, R"("id":"moon","ep":20,"et":1,)" + cost, Made("moon", 20, energy)},
        {Type::EventBossDestroyed_v2, R"("id":"moon","ep":20,"et":1,)" + cost + "," + gifts + ship,
         Made("moon", 20, energy, rewards, 1, friendShip)},
        {Type::EventBossDestroyed_v3, R"("id":"moon","epit":44,"ep":20,"et":1,)" + cost + "," + gifts + ship,
         Made("moon", 20, 44, energy, rewards, 1, friendShip)},
        {Type::EventBossDestroyed_v4,
         R"("id":"moon","epit":44,"ep":20,"epc":30,"et":1,)" + cost + "," + gifts + R"("brid":"list",)" +
             ship,
         Made("moon", 20, 30, 44, energy, rewards, "list", 1, friendShip)},
        {Type::EventBossDestroyed_v5,
         R"("id":"moon","epit":44,"ep":20,"epc":30,"et":1,"epdt":47,)" + cost + "," + gifts +
             R"("brid":"list",)" + ship,
         Made("moon", 20, 30, 44, 47, energy, rewards, "list", 1, friendShip)},
    };
}

std::vector<Record> EventRewards() {
    const std::string reward = R"("id":"moon","na":"DarkMoon","idx":0,"tt":43,"ta":5,"it":[{"k":3,"v":2}],)"
                               R"("fr":[{"k":"wing","v":3}],"cu":[{"k":0,"v":300},{"k":1,"v":5.5}])";
    // After the 5 come three counted lists: one item, one fragment entry and two entries of cu,
    // whose amounts are doubles while those of the others are ints.
    const Bytes body = Made("moon", "DarkMoon", 0, 43, 5, 1, 3, 2, 1, "wing", 3, 2, 0, 300.0, 1, 5.5);
    return {
        {Type::TakeEventReward, reward, body},
        {Type::TakeEventReward_v2, reward, body},
        {Type::OpenEventMapChestTransaction, R"("id":"moon","ep":3,"it":[{"k":3,"v":2}])",
         Made("moon", 3, 1, 3, 2)},
        {Type::RefillEnergy, R"("cr":50,"et":1,"ea":5,"etime":86400)", Made(50, 1, 5, Day(1))},
        {Type::ResetEventProgress, R"("id":"moon","time":86400)", Made("moon", Day(1))},
    };
}

std::vector<Record> DevMessages() {
    const std::string gifts = R"("cr":5.5,"dm":7,"it":[{"it":3,"co":2}],)";
    const Bytes body = Made(5.5, 7.0, 1, 3, 2);
    // In v3 the run 1, 1, 1, 1, 5 is two lists: one boost, number 1, then one energy entry, 5 of
    // type 1. In v2 the run 2, 1, 2 is one list with the boosts 1 and 2.
    return {
        {Type::DevMsg, gifts + R"("id":"m-1")", Made(body, "m-1")},
        {Type::DevMsg_v2, gifts + R"("pb":[1,2],"id":"m-1")", Made(body, 2, 1, 2, "m-1")},
        {Type::DevMsg_v3, gifts + R"("pb":[1],"en":[{"it":1,"co":5}],"etime":86400,"id":"m-1")",
         Made(body, 1, 1, 1, 1, 5, Day(1), "m-1")},
    };
}

std::vector<Record> Friends() {
    const std::string user = R"("id":"ada")", answer = R"("id":"ada","msg":"1728000000_1")";
    const Bytes answerBody = Made("ada", "1728000000_1");
    // RemoveExpiredMQMessages holds its time as an int of seconds, not as a DateTime. The second
    // ViewBroadcast repeats n-1, so merging the two samples meets a message that is already
    // listed.
    return {
        {Type::InviteFriend, R"("id":"ada","time":86400,"ltime":172800)", Made("ada", Day(1), Day(2))},
        {Type::AcceptFriendInvite, user, Made("ada")},
        {Type::AcceptFriendInvite_v2, answer, answerBody},
        {Type::DenyFriendInvite, user, Made("ada")},
        {Type::DenyFriendInvite_v2, answer, answerBody},
        {Type::AbortFriendInvite, user, Made("ada")},
        {Type::CancelFriendship, R"("id":"ada","ltime":86400)", Made("ada", Day(1))},
        {Type::SendFriendGift, R"("id":"ada","co":5,"time":86400)", Made("ada", 5, Day(1))},
        {Type::TakeFriendGift, R"("msg":"1728000000_2","co":5)", Made("1728000000_2", 5)},
        {Type::MQFriendsMgmtInvite, R"("id":"ada","time":86400,"msg":"1728000000_1")",
         Made("ada", Day(1), "1728000000_1")},
        {Type::MQFriendsMgmtInviteAccepted, answer, answerBody},
        {Type::MQFriendsMgmtInviteDenied, answer, answerBody},
        {Type::MQFriendsMgmtInviteAborted, answer, answerBody},
        {Type::MQFriendsMgmtFriendshipCanceled, answer, answerBody},
        {Type::RemoveExpiredMQMessages, R"("time":86400)", Made(86400)},
        {Type::CacheSuggestedFriends, R"("time":86400,"ids":["ada","bob"])", Made(Day(1), 2, "ada", "bob")},
        {Type::ViewBroadcast, R"("me":["n-1"],"dbi":1)", Made(1, "n-1", B(1))},
        {Type::ViewBroadcast, R"("me":["n-2","n-1"],"dbi":1)", Made(2, "n-2", "n-1", B(1))},
    };
}

std::vector<Record> Migrations() {
    // MigrateShip is seven lists of one entry each, hence the repeated 1: 3 with 9, 1 with bomb,
    // wing with 2, bomb alone, wing with 1, 2 with wing, and 2 with 4.
    return {
        {Type::MigrateWallet,
         R"("cr":200,"cy":5,"dm":6,"cdm":7,"it":[{"it":3,"co":2}],"pu":[{"id":"pack","co":3,"ts":86400}])",
         Made(200.0, 5.0, 6.0, 7.0, 1, 3, 2, 1, "pack", 3, Day(1))},
        {Type::MigrateTutorial,
         R"("da":[{"c":1,"key":"a","vb":true,"vi":0},{"c":2,"key":"b","vb":false,"vi":7}])",
         Made(2, "a", GenericValue(true), "b", GenericValue(7))},
        {Type::MigrateProgress, R"("se":12,"hs":14,"ke":3,"di":2)", Made(12, 14, 3, 2)},
        {Type::MigrateShip,
         R"("up":[{"k":3,"v":9}],"te":[{"k":1,"v":"bomb"}],"fr":[{"k":"wing","v":2}],"st":["bomb"],)"
         R"("ssp":[{"k":"wing","v":1}],"sp":[{"k":2,"v":"wing"}],"ss":[{"k":2,"v":4}])",
         Made(1, 3, 9, 1, 1, "bomb", 1, "wing", 2, 1, "bomb", 1, "wing", 1, 1, 2, "wing", 1, 2, 4)},
        {Type::MigrateDailyRaffle, R"("ld":172800,"cm":86400,"rt":2)", Made(Day(2), Day(1), 2)},
        {Type::MigrateContext, R"("iv":"1.2.0","ab":"default","na":"Ada","rts":86400,"ra":true,"rc":2)",
         Made("1.2.0", "default", "Ada", Day(1), true, 2)},
        {Type::MigrateDevMsg, R"("msg":["m-1"])", Made(1, "m-1")},
        {Type::MigrateBoosts, R"("bo":[{"bt":7,"co":2}])", Made(1, 7, 2)},
        {Type::MigrateSettings, R"("se":[{"k":"a","v":{"c":2,"vb":false,"vi":7,"vs":"<EMPTY>","vd":0}}])",
         Made(1, "a", GenericValue(7))},
    };
}

}  // namespace

engine::Bytes Record::Stored(uint64_t version) const {
    // The cast fixes the type at four bytes. Tests depend on the other values too: the JSON texts
    // repeat Day(20000) as 1728000000, and KeepTheirStoredForms expects exactly this game version
    // and build.
    return Made(static_cast<int32_t>(type), version, Day(20000).ticks, "1.6.0", "build", body);
}

const std::vector<Record>& Records() {
    // Built at the first call and then kept, so iterators from separate calls belong to the same
    // vector, as the search in ExpectStored needs.
    static const std::vector<Record> all = [] {
        std::vector<Record> records;
        // A new family has to be listed here, or its samples are never tested. The order sets the
        // index in the test names and decides which sample of a kind is found first.
        for (const auto& family :
             {Sector(), FightItems(), Session(), InitGame(), Hangar(), Profile(), Tracking(), Research(),
              Cheats(), PremiumPurchases(), Shop(), FreeRewards(), TakenRewards(), EventFights(),
              EventRewards(), DevMessages(), Friends(), Migrations()})
            records.insert(records.end(), family.begin(), family.end());
        return records;
    }();
    return all;
}

}  // namespace velmora::transaction
