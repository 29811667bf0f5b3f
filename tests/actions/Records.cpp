#include "actions/Records.h"

#include "model/Bytes.h"

namespace velmora::transaction {

namespace {

using Type = TransactionV1Type;
using engine::Bytes;

uint8_t B(int byte) { return static_cast<uint8_t>(byte); }
const engine::DateTime kHalfPast = Day(1) + engine::TimeSpan::FromSeconds(0.5);

std::vector<Record> Sector() {
    const Bytes parts = Made(1, "wing", 3), techs = Made(2, 0, "bomb", 2, "laser");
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
    const std::string json =
        R"("cr":50,"ad":true,"dm":2,"kb":3.5,"ke":40,"se":15,"ks":2,"it":30,"tis":86400.5,"sc":6,)"
        R"("fr":[{"id":"wing","c":3}],"dh":true,"tw":true,"twit":11)";
    const Bytes body =
        Made(50.0, true, 2.0, 3.5, 40.0, 15, 2, 30.0, kHalfPast, 6, 1, "wing", 3, true, true, 11);
    return {
        {Type::OfflineProgression, json, body},
        {Type::OfflineProgression_v2, json, body},
        {Type::Suspend, R"("tis":86400)", Made(kHalfPast)},
        {Type::Suspend_v2, R"("tis":86400)", Made(kHalfPast)},
        {Type::Session, R"("ty":1,"time":1728000000)", Made(1)},
    };
}

std::vector<Record> InitGame() {
    return {
        {Type::InitGame, R"("v":1)", Made(1)},
        {Type::InitGame_v2, R"("v":1,"ab":"b")", Made(1, "b")},
        {Type::InitGame_v3, R"("v":1,"ab":"b","pl":"Linux","ir":null)", Made(1, "b", "Linux", B(0))},
        {Type::InitGame_v4, R"("v":1,"ab":"b","pl":"Linux","ir":"","time":86400)",
         Made(1, "b", "Linux", "", 86400)},
    };
}

std::vector<Record> Hangar() {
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
    const std::string half = R"({"k":"sfxVolume","v":{"c":4,"vb":false,"vi":0,"vs":"<EMPTY>","vd":0.5}})";
    const std::string fps = R"({"k":"capFps","v":{"c":1,"vb":true,"vi":0,"vs":"<EMPTY>","vd":0}})";
    return {
        {Type::SetSettings, R"("dbi":1,"se":[)" + half + "," + fps + "]",
         Made(2, "sfxVolume", GenericValue(0.5), "capFps", GenericValue(true), B(1))},
        {Type::SetSettings, R"("dbi":1,"se":[)" + fps + "]", Made(1, "capFps", GenericValue(true), B(1))},
        {Type::SetTutorial, R"("c":1,"key":"seen","vb":true,"vi":0)", Made("seen", GenericValue(true))},
        {Type::SetTutorial, R"("c":3,"key":"day","vb":false,"vi":86400)", Made("day", GenericValue(Day(1)))},
        {Type::SetPlayerName, R"("dbi":1,"na":"Ada")", Made("Ada", B(1))},
        {Type::MarkPromoPopup, R"("time":-2147483648)", Made(engine::DateTime())},
        {Type::ActivatePromo, R"("id":"spring","st":86400,"en":172800)", Made("spring", Day(1), Day(2))},
        {Type::DeactivatePromo, R"("id":"spring","time":86400)", Made("spring", Day(1))},
        {Type::Rating, R"("r":3,"t":86400)", Made(Day(1), 3)},
        {Type::AcceptDSGVO, R"("ac":true)", Made(true)},
    };
}

std::vector<Record> Tracking() {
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

}  // namespace

const std::vector<Record>& Records() {
    static const std::vector<Record> all = [] {
        std::vector<Record> records;
        for (const auto& family :
             {Sector(), FightItems(), Session(), InitGame(), Hangar(), Profile(), Tracking()})
            records.insert(records.end(), family.begin(), family.end());
        return records;
    }();
    return all;
}

}  // namespace velmora::transaction
