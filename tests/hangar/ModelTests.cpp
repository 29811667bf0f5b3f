/*
 * Checks 3D models by what ends up in the object tree: the ship built from the player's parts and
 * colours, a view that a finger turns, and a gift box with timed states. Parts may take several
 * frames to load, so the ship tests assign first, let frames pass and then read meshes and
 * materials. The view is driven by finger input on a fixed screen size, and the box by calls whose
 * state changes are recorded as they are reported.
 */
#include <set>

#include "actions/HangarTransactions.h"
#include "combat/ship/HangarShip.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "combat/visuals/ChristmasBox3D.h"
#include "core/config/ship/ShipColorStyleConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/ui/Canvas.h"
#include "rules/ShipPartManager.h"
#include "screens/Hud.h"

using engine::Object;
using engine::Ref;

namespace velmora {
namespace {

using enum ShipPartType;
using enum ChristmasBox3D::BoxState;

// ---- the ship ----

struct ShipModel : Hud {
    /// Which models in which colours.
    static std::set<std::string> LooksOf(const Object& ship) {
        // Each entry joins the mesh path, the paints, the texture and the red part of the colour.
        // Being a set, it ignores the order of the parts and merges equal ones, so two ships can
        // be compared directly.
        std::set<std::string> looks;
        ship.ForEachInChildren<engine::MeshRenderer>(
            [&](engine::MeshRenderer& part) {
                const engine::Material& material = *part.SharedMaterial();
                looks.insert(part.Mesh->Path() + (material.Paints ? material.Paints->Path() : "") +
                             (material.Texture ? material.Texture->Path() : "") +
                             std::to_string(material.Color.r));
            },
            false);
        return looks;
    }
    const ShipColorStyleConfig& Color(ShipColorStyle style) { return *parts.GetByStyle(style); }
};

TEST_F(ShipModel, TheMenuShowsTheShipThatFights) {
    transaction::SelectShipPartTransaction choice;
    choice.SelectShipPart(Wing, parts.GetByType(Wing).back()->Id);
    choice.SelectShipColor(Wing, ShipColorStyle::Red);
    choice.SelectShipColor(Trail, ShipColorStyle::Green);
    ASSERT_TRUE(database.ApplyTransaction(choice));
    PlayerShipHelper::CreatePlayerShip();
    Object& menuShip =
        *PooledObjectManager::Instance().GetObject(engine::Assets::Load<engine::Template>("ship/MenuShip"));
    Frame(20);
    const auto looks = LooksOf(PlayerShipHelper::PlayerShip()->PartContainer());
    EXPECT_EQ(looks.size(), 6);
    EXPECT_EQ(LooksOf(menuShip), looks);
}

TEST_F(ShipModel, ColoursArePaintedOnAndPartsExchanged) {
    Object& stage = Object::Create("Stage");
    AuthorTemplate("HangarStage", R"({ "HangarShip": { "Container": "." } })")->Instantiate(&stage);
    auto& ship = *stage.GetInChildren<HangarShip>();
    const auto model = [&]() -> Object* {
        auto* renderer = ship.Owner().GetInChildren<engine::MeshRenderer>();
        return renderer ? &renderer->Owner() : nullptr;
    };
    const auto& all = parts.GetByType(Wing);
    ship.AssignPartAndColor(*all[0], Color(ShipColorStyle::Blue));
    Frame(10);
    const Ref<Object> first = model();
    ASSERT_TRUE(first);
    const auto blue = LooksOf(ship.Owner());

    ship.AssignPartAndColor(*all[0], Color(ShipColorStyle::Red));
    Frame(10);
    EXPECT_EQ(model(), first.Get());
    EXPECT_NE(LooksOf(ship.Owner()), blue);

    // The green part still has to be loaded when the blue one is chosen, which is there already. The last
    // choice counts.
    ship.AssignPartAndColor(*all[1], Color(ShipColorStyle::Green));
    ship.AssignPartAndColor(*all[0], Color(ShipColorStyle::Blue));
    Frame(10);
    EXPECT_EQ(LooksOf(ship.Owner()), blue);

    ship.AssignPartAndColor(*all[1], Color(ShipColorStyle::Blue));
    Frame(10);
    EXPECT_NE(model(), first.Get());
    // A single look shows that the former part is gone and not just covered by the new one.
    EXPECT_EQ(LooksOf(ship.Owner()).size(), 1);
}

TEST_F(ShipModel, AFingerTurnsTheViewBetweenItsLimits) {
    engine::Canvas::SetScreenSize({1080, 1920});
    Object& view =
        AuthorTemplate("View",
                       R"({ "Eye": {}, "Interface": { "Canvas": {}, "Ship": { "at": "top 0 0 1080 900",
        "HangarTouch": { "Camera3DTransform": "../../Eye", "MinRot": 0, "MaxRot": 60, "StartRot": [30, 90] } } } })")
            ->Instantiate();
    engine::Input& input = engine::Input::Current();
    const auto drag = [&](engine::vec2 from, engine::vec2 way) {
        input.PressFinger(1, from);
        Frame();
        input.MoveFinger(1, from + way);
        Frame();
        input.ReleaseFinger(1, from + way);
        Frame(2);
    };
    const auto isTurnedTo = [&](float up, float around) {
        const engine::quat wanted = engine::FromEuler({up, around, 0});
        // A quaternion and its negative are the same rotation, hence the absolute value. The
        // threshold allows a deviation of about 1.6 degrees, and full turns make no difference:
        // 480 degrees equals 120.
        return std::abs(glm::dot(view.Find("Eye")->Rotation(), wanted)) > 0.9999f;
    };
    Frame(2);
    EXPECT_TRUE(isTurnedTo(30, 90));
    // Each pixel turns the view by 0.3 degrees here: 100 to the right add 30 to 90, and 50
    // downwards add 15 to 30. The touch area is the upper 900 of 1920 pixels, so a drag counts if
    // it begins at a height above 1020.
    drag({500, 1500}, {100, -50});
    EXPECT_TRUE(isTurnedTo(45, 120));
    drag({500, 1900}, {0, -800});
    EXPECT_TRUE(isTurnedTo(60, 120)) << "the view can't be tilted beyond MaxRot";
    // 1200 pixels add 360 degrees to 120, while 800 upwards would take 240 off 60 and so stop at
    // MinRot.
    drag({500, 1100}, {1200, 800});
    EXPECT_TRUE(isTurnedTo(0, 480)) << "the view can turn all the way around the ship";
    drag({500, 500}, {100, 900});
    EXPECT_TRUE(isTurnedTo(0, 480)) << "a drag that begins outside the view doesn't turn it";
}

// ---- the gift box ----

struct GiftBox : Hud {
    GiftBox() {
        box = PooledObjectManager::Instance()
                  .GetObject(engine::Assets::Load<engine::Template>("chests/GiftBox"))
                  ->Get<ChristmasBox3D>();
        // A pooled box may still be in the state of its last use, so it is put back to closed
        // first.
        box->Reset();
        box->StateChanged += engine::Callback<ChristmasBox3D::BoxState>::Do(
            [this](ChristmasBox3D::BoxState state) { told.push_back(state); });
    }
    Ref<ChristmasBox3D> box;
    std::vector<ChristmasBox3D::BoxState> told;
};

TEST_F(GiftBox, ItOpensAndClosesInItsOwnTime) {
    using States = std::vector<ChristmasBox3D::BoxState>;
    box->Close(), box->Reopen();
    EXPECT_TRUE(told.empty()) << "a closed box can't be closed or reopened";
    box->MarkUnlocked();
    box->Wobble();
    box->Open();
    EXPECT_EQ(told, States{Wobbling}) << "the box can't be opened while it wobbles";
    Frame(10);
    EXPECT_EQ(told, (States{Wobbling, Closed}));
    box->Open();
    Frame(3);
    EXPECT_EQ(box->State(), Opening);
    Frame(10);
    // An open box stays open, and the list below holds Opened just once, so Reopen reports nothing
    // in this state.
    box->Reopen();
    EXPECT_EQ(box->State(), Opened);
    box->Close();
    Frame(10);
    EXPECT_EQ(told, (States{Wobbling, Closed, Opening, Opened, Closing, Closed}));

    told.clear();
    // SetOpen and Reset jump straight to their state, without a report and without frames in
    // between.
    box->SetOpen();
    EXPECT_EQ(box->State(), Opened);
    box->Reset();
    EXPECT_EQ(box->State(), Closed);
    EXPECT_TRUE(told.empty());
}

}  // namespace
}  // namespace velmora
