/*
 * Covers which colliders touch, when their listeners are told, and what rays and swept shapes hit.
 * Objects are placed, moved with SetPosition, which sweeps the whole way, or with Teleport, which
 * skips it; the next RunFrame then reports contacts to the Feelers. These write each call into one
 * shared list that the tests take and compare. Two tests use random scenes and check the results
 * against a slower or simpler calculation of the distances.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/World.h"
#include "engine/contacts/Contacts.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Shared by all Feelers, so that it shows the order of calls across objects. The fixture clears it
// before each test.
std::vector<std::string> happened;

struct Feeler : Component {
    void OnContact(Collider&, Collider& other) override {
        happened.push_back(Owner().Name() + " meets " + other.Owner().Name());
        // The line is recorded first because the callback may destroy the other object. It is
        // cleared before the call and so runs only once.
        if (onContact) std::exchange(onContact, nullptr)(other);
    }
    void OnContactEnd(Collider&, Collider& other) override {
        happened.push_back(Owner().Name() + " leaves " + other.Owner().Name());
    }
    Callback<Collider&> onContact;
};

// Has no handlers and so serves as a component that contact calls must pass over.
struct Deaf : Component {};

struct ContactTest : testing::Test {
    ContactTest() {
        happened.clear();
        // The layers come first, since the pairs below refer to them by name. The destructor
        // undoes both in reverse order.
        Layers::Define({"Player", "Enemy", "Projectile"});
        Contacts::Define({{"Projectile", "Enemy"}, {"Player", "Enemy"}});
    }
    ~ContactTest() override {
        Contacts::Define({});
        Layers::Define({});
    }
    std::vector<std::string> Happened() { return std::exchange(happened, {}); }
    Collider& Make(const std::string& name, const char* layer, const vec3& at, float radius = 1) {
        Object& object = Object::Create(name);
        object.SetLayer(Layers::Id(layer));
        Collider& collider = object.Add<Collider>();
        collider.Radius = radius;
        object.Add<Feeler>();
        // Teleport and not SetPosition, so that the way from the origin to the starting place
        // isn't swept for contacts.
        object.Teleport(at);
        return collider;
    }
    vec3 Somewhere(float size) {
        return {random.Float(-size, size), random.Float(-size, size), random.Float(-size, size)};
    }

    TestPlatform platform;
    // The fixed seed gives the same scenes in each run, so a failure can be repeated.
    Random random{7};
    Assets assets;
    World world;
};

TEST_F(ContactTest, NothingIsFastEnoughToPassItsTarget) {
    for (int shot = 0; shot < 300; ++shot) {
        // The flight is calculated backwards: both objects start as far before the meeting point
        // as they travel in hitTime, so their centres are sure to meet then.
        const vec3 meeting = Somewhere(20), bulletWay = Somewhere(1), targetWay = Somewhere(1);
        // The exponent is random, so speeds from 1 to 100000 come equally often in each power of
        // ten.
        const float speed = std::pow(10.0f, random.Float(0, 5)), targetSpeed = random.Float(0, 50);
        const float hitTime = random.Float(0, 2);
        Collider& target = Make("target", "Enemy", meeting - targetWay * targetSpeed * hitTime);
        Collider& bullet = Make("bullet", "Projectile", meeting - bulletWay * speed * hitTime, 0.1f);
        float flown = 0;
        // Frames of uneven length run until the time of the meeting has passed. At high speed one
        // frame may carry the bullet far beyond its target.
        while (flown < hitTime) {
            const float frame = random.Float(0.001f, 0.3f);
            flown += frame;
            bullet.Owner().SetPosition(bullet.Owner().Position() + bulletWay * speed * frame);
            target.Owner().SetPosition(target.Owner().Position() + targetWay * targetSpeed * frame);
            world.RunFrame(frame);
        }
        // Both move in straight lines at steady speeds, so they can't meet a second time.
        EXPECT_EQ(std::count(happened.begin(), happened.end(), "bullet meets target"), 1) << speed;
        bullet.Owner().Destroy();
        target.Owner().Destroy();
        // Lets the destroyed objects go. What this reports is thrown away, so that the next shot
        // counts only its own contacts.
        world.RunFrame(0);
        Happened();
    }
}

TEST_F(ContactTest, ContactsOfManyObjectsMatchTheirDistances) {
    struct Thing {
        Collider* collider;
        // The ends of the straight way that the object takes in the current frame.
        vec3 before, now;
    };
    const char* layers[] = {"Player", "Enemy", "Projectile"};
    std::vector<Thing> things;
    for (int i = 0; i < 60; ++i) {
        const vec3 at = Somewhere(12);
        // The names are plain numbers; the reading of the reports below depends on names without
        // spaces.
        things.push_back({&Make(std::to_string(i), layers[i % 3], at, random.Float(0.2f, 1.5f)), at, at});
    }
    // The contacts as the calls report them, once for each side: "3 7" and "7 3" are separate
    // entries.
    std::set<std::string> touching;
    int contacts = 0;
    for (int frame = 0; frame < 300; ++frame) {
        Happened();
        for (Thing& thing : things) {
            Object& object = thing.collider->Owner();
            const int luck = random.Int(0, 100);
            thing.before = thing.now;
            if (luck == 0) {
                object.SetActive(!object.IsActive());
                // A deactivated object isn't told that its contacts end.
                std::erase_if(touching,
                              [&](const auto& pair) { return pair.starts_with(object.Name() + " "); });
            }
            // The upper end of Int is exclusive, so this picks an index from 0 to 2.
            if (luck == 1) object.SetLayer(Layers::Id(layers[random.Int(0, 3)]));
            // A teleported object also gets a new start for this frame, since the jump itself must
            // not cause contacts.
            if (luck == 0 || luck == 2) object.Teleport(thing.before = Somewhere(12));
            // One time in three the object crosses to another place within the frame; otherwise it
            // stays where it is.
            thing.now = random.Int(0, 3) == 0 ? Somewhere(12) : thing.before;
            object.SetPosition(thing.now);
        }
        world.RunFrame(0.01f);
        for (const std::string& what : happened) {
            const size_t space = what.find(' ');
            // Turns "3 meets 7" or "3 leaves 7" into "3 7".
            const std::string pair = what.substr(0, space) + what.substr(what.rfind(' '));
            contacts += what.find("meets") != std::string::npos;
            // Fails if a contact begins twice or ends without having begun.
            if (what.find("meets") != std::string::npos)
                EXPECT_TRUE(touching.insert(pair).second) << what;
            else
                EXPECT_TRUE(touching.erase(pair)) << what;
        }
        // Every pair, at the moment of its least distance.
        for (const Thing& a : things) {
            for (const Thing& b : things) {
                const Object &one = a.collider->Owner(), &other = b.collider->Owner();
                const uint32_t enemy = Layers::Mask({"Enemy"});
                // Each permitted pair has exactly one enemy in it. This also rules out an object
                // paired with itself.
                const bool may = ((1u << one.Layer()) & enemy) != ((1u << other.Layer()) & enemy);
                // Seen from b, a starts at apart and moves along way, so that only one of the two
                // has to be treated as moving.
                const vec3 apart = a.before - b.before, way = a.now - a.before - b.now + b.before;
                const float length = glm::dot(way, way);
                // The share of the frame at which the distance is least. With apart 4 and way -8
                // on one axis it is 32 / 64 = 0.5, where both are in one place. Without relative
                // movement the length is 0 and must not be divided by.
                const float part = length > 0 ? std::clamp(-glm::dot(apart, way) / length, 0.0f, 1.0f) : 0;
                const float nearest = glm::length(apart + way * part);
                const float room = nearest - a.collider->Radius - b.collider->Radius;
                if (std::abs(room) < 1e-4f) continue;  // too close to call
                const bool meets = may && one.IsActive() && other.IsActive() && room < 0;
                // Checks both directions: a contact that is missing and one that shouldn't be
                // there.
                ASSERT_EQ(touching.count(one.Name() + " " + other.Name()), meets)
                    << one.Name() << " " << other.Name() << " in frame " << frame << ", room " << room;
            }
        }
    }
    // Makes sure that the random scenes really produced contacts to compare.
    EXPECT_GT(contacts, 1000);
}

TEST_F(ContactTest, ShapesOfAllKindsMeetWhereTheyTouch) {
    const auto makeShape = [&] {
        // A shape is a centre with up to three arms at right angles and a radius around them: a
        // sphere without arms, a capsule with one, a rounded box with three.
        Shape shape;
        const quat turn = FromEuler(Somewhere(180));
        const int arms = random.Int(0, 4);
        float core = 0;
        for (int i = 0; i < arms; ++i) {
            const float length = random.Float(0.1f, 3);
            vec3 axis(0);
            axis[i] = length;
            shape.arms[i] = turn * axis;
            core += length * length;
        }
        shape.radius = random.Float(0, 1);
        // The farthest that the shape extends from its centre. Arms of 1, 2 and 2 give a corner at
        // 3, to which the radius is added.
        shape.reach = shape.radius + std::sqrt(core);
        return shape;
    };
    // The distance between two shapes: the gap is shortened along one arm after the other, until it stays the
    // same. Slow, but hard to get wrong.
    const auto roomBetween = [](const Shape& a, const Shape& b, const vec3& place) {
        glm::dvec3 gap = place;
        // How far each arm is used, from -1 to 1; the first three belong to a and the others to b.
        double parts[6] = {};
        for (int round = 0; round < 3000; ++round) {
            const glm::dvec3 before = gap;
            for (int i = 0; i < 6; ++i) {
                const glm::dvec3 arm = i < 3 ? a.arms[i] : b.arms[i - 3];
                const double length = glm::dot(arm, arm);
                // A missing arm is a zero vector and would lead to a division by zero.
                if (length == 0) continue;
                // Takes back what this arm contributed, finds its best share for the present gap
                // and applies that. A gap of 5 and an arm of 2 in the same direction give 10 / 4 =
                // 2.5, limited to 1, so 3 remains.
                gap += arm * parts[i];
                parts[i] = std::clamp(glm::dot(gap, arm) / length, -1.0, 1.0);
                gap -= arm * parts[i];
            }
            if (glm::distance(before, gap) < 1e-9) break;
        }
        return glm::length(gap) - a.radius - b.radius;
    };
    int hits = 0;
    for (int i = 0; i < 2000; ++i) {
        Shape moving = makeShape(), still = makeShape();
        moving.center = Somewhere(8);
        // Aims from the wide cube at a point in a smaller one around the origin, so that there are
        // both hits and misses.
        const vec3 way = glm::normalize(Somewhere(3) - moving.center);
        const float length = random.Float(0, 16);
        const auto gone = SweepDistance(moving, way, length, still);
        const auto roomAfter = [&](float distance) {
            return roomBetween(moving, still, moving.center + way * distance);
        };
        hits += gone.has_value();
        // At the reported distance the shapes must touch. Only an upper limit is checked, as
        // shapes that overlap from the start report 0.
        EXPECT_LT(gone ? roomAfter(*gone) : 0, 2e-3) << i;
        // There is no free way before such a hit that could be checked.
        if (gone && *gone == 0) continue;
        // Looks at 17 places from the start to the hit, or along the whole length after a miss.
        // Nowhere may the shapes overlap by more than the tolerance.
        for (int k = 0; k <= 16; ++k)
            EXPECT_GT(roomAfter(gone.value_or(length) * static_cast<float>(k) / 16), -2e-3) << i;
    }
    // Both limits make sure that the random shapes test hits as well as misses.
    EXPECT_GT(hits, 300);
    EXPECT_LT(hits, 1700);
}

TEST_F(ContactTest, TheNearestTargetIsHitFirstAndTheBulletIsGone) {
    Collider& bullet = Make("bullet", "Projectile", {0, 0, 0});
    Make("far", "Enemy", {0, 0, 9});
    Make("near", "Enemy", {0, 0, 4});
    // A Feeler drops its callback when it calls it, so each flight needs a new one.
    const auto loadAgain = [&] {
        bullet.Get<Feeler>()->onContact =
            Callback<Collider&>::Do([&](Collider&) { bullet.Owner().SetActive(false); });
    };
    loadAgain();
    bullet.Owner().SetPosition({0, 0, 20});
    world.RunFrame(0.1f);
    // The bullet is switched off in its first call. "far" is therefore never met, and the bullet
    // isn't told that its contact ends.
    EXPECT_THAT(Happened(), ElementsAre("bullet meets near", "near meets bullet", "near leaves bullet"));

    // The pool hands the same bullet out again.
    loadAgain();
    bullet.Owner().SetActive(true);
    bullet.Owner().Teleport({0, 0, 20});
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), IsEmpty())
        << "a reused bullet doesn't hit what lies between its old and new place";
    // SetPosition sweeps the way back from 20 to 0, on which the object at 9 comes before the one
    // at 4.
    bullet.Owner().SetPosition({0, 0, 0});
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), ElementsAre("bullet meets far", "far meets bullet", "far leaves bullet"));
}

TEST_F(ContactTest, CallsMayDestroyMoveAndSwitchOff) {
    Collider& ship = Make("ship", "Player", {0, 0, 0}, 3);
    Collider& mine = Make("mine", "Enemy", {0, 0, 1});
    Collider& rock = Make("rock", "Enemy", {0, 0, 2});
    // Both enemies already lie within the ship's radius. The first call removes one and moves the
    // other while the second contact is still to be reported.
    ship.Get<Feeler>()->onContact = Callback<Collider&>::Do([&](Collider& other) {
        EXPECT_EQ(&other, &mine);
        mine.Owner().Destroy();
        rock.Owner().Teleport({0, 0, 90});
    });
    world.RunFrame(0.1f);
    // The destroyed mine hears nothing any more, while the ship still learns that the contact is
    // over.
    EXPECT_THAT(Happened(), ElementsAre("ship meets mine", "ship leaves mine"));
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), IsEmpty()) << "the rock was moved away before its contact was reported";
    rock.Owner().Teleport({0, 0, 2});
    // Overlaps answers from the current places and needs no frame first.
    EXPECT_TRUE(ship.Overlaps(rock));
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), ElementsAre("ship meets rock", "rock meets ship"));
    ship.Owner().SetLayer(Layers::Id("Projectile"));
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), IsEmpty()) << "projectiles may touch enemies, too, so the contact goes on";
    // Layer 0 is in none of the permitted pairs, so the contact ends although nothing has moved.
    ship.Owner().SetLayer(0);
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), ElementsAre("ship leaves rock", "rock leaves ship"));
}

TEST_F(ContactTest, ACallGoesToTheNearestObjectThatListens) {
    Make("rock", "Enemy", {0, 0, 0});
    Object& ship = Object::Create("ship");
    ship.Add<Feeler>();
    Object& wing = Object::Create("wing", &ship);
    // Stands between the collider and the ship but doesn't listen, so the call goes on to the
    // ship.
    wing.Add<Deaf>();
    Object& tip = Object::Create("tip", &wing);
    tip.SetLayer(Layers::Id("Player"));
    tip.Add<Collider>();
    world.RunFrame(0.1f);
    // The rock is told of the tip, whose collider it touches, while on the other side the ship
    // hears the call.
    EXPECT_THAT(Happened(), ElementsAre("rock meets tip", "ship meets rock"));
    // The listener is looked up anew for each call: the ship heard the beginning, and the wing,
    // now nearer, hears the end.
    wing.Add<Feeler>();
    tip.SetLayer(0);
    world.RunFrame(0.1f);
    EXPECT_THAT(Happened(), ElementsAre("rock leaves tip", "wing leaves rock"));
}

TEST_F(ContactTest, RaysHitWhatLiesOnTheirWay) {
    const Contacts& contacts = Contacts::Current();
    Make("player", "Player", {0, 0, 2});
    Make("far", "Enemy", {0, 0, 1e6f}, 10);
    Make("near", "Enemy", {0.5f, 0, 5});
    Make("aside", "Enemy", {3, 0, 5});
    Collider& box = Make("box", "Enemy", {0, 0, 20}, 0);
    box.Size = {1, 1, 4};
    std::vector<RayHit> hits;
    const uint32_t enemies = Layers::Mask({"Enemy"});
    // The direction isn't of length 1, yet the distances below are in units of the world. The mask
    // leaves out the player, who is nearest.
    contacts.RayCastAll({0, 0, 0}, {0, 0, 0.1f}, 1e9f, enemies, hits);
    std::vector<std::string> names;
    for (const RayHit& hit : hits) names.push_back(hit.collider->Owner().Name());
    EXPECT_THAT(names, ElementsAre("near", "box", "far"));
    // The ray passes the centre 0.5 to the side, so it enters the sphere of radius 1 at sqrt(1 -
    // 0.25) before 5.
    EXPECT_NEAR(hits[0].distance, 5 - std::sqrt(0.75f), 1e-4);
    // The box is 4 long, so its front is 2 before its centre at 20.
    EXPECT_NEAR(hits[1].distance, 18, 1e-4);
    // Floats near a million are 0.0625 apart, hence the wider tolerance.
    EXPECT_NEAR(hits[2].distance, 1e6 - 10, 0.1);
    EXPECT_EQ(contacts.RayCast({0, 0, 0}, {0, 0, 1}, 9, ~0u)->collider->Owner().Name(), "player");
    EXPECT_EQ(contacts.RayCast({0, 0, 2}, {0, 0, 1}, 9, ~0u)->distance, 0)
        << "a ray that begins inside a collider hits it at distance 0";
    // The first enemy begins at about 4.13, beyond the ray's end at 3.
    EXPECT_FALSE(contacts.RayCast({0, 0, 0}, {0, 0, 1}, 3, enemies));
    EXPECT_FALSE(contacts.RayCast({0, 0, 0}, {0, 0, -1}, 1e9f, ~0u));
    // No frame runs before the next ray, which has to find the box here all the same.
    box.Owner().SetPosition({0, 0, 3});
    EXPECT_EQ(contacts.RayCast({0, 0, 0}, {0, 0, 1}, 9, enemies)->collider, &box)
        << "a ray meets the collider at its current place";
}

}  // namespace
}  // namespace engine
