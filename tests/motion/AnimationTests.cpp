/*
 * Covers clips, the Animation that plays them and the Animator that switches between them. The
 * tests write clips and templates as JSON, load them through Assets and step the world by exact
 * frame times, then read the moved values from a Puppet or other components. Play shows the start
 * of a clip at once, but the first frame afterwards doesn't advance it, so many tests run a frame
 * of 0 before they count time. Events come only with frames, never from Play itself.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/scene/AnimationEventReceiver.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/animation/Animation.h"
#include "engine/animation/AnimationEventListener.h"
#include "engine/animation/Animator.h"
#include "engine/graphics/Visible.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "support/TestWorld.h"

namespace engine {
namespace {

using testing::ElementsAre;

/// Has a value of each kind that clips move, and hears their events.
struct Puppet : Component, AnimationEventListener {
    float Alpha = 1;
    vec4 Tint{1};
    std::string Face = "none";
    quat Turn{1, 0, 0, 0};
    // Tracks and templates reach the values under the names listed here, such as "Alpha" or
    // "Puppet.Tint".
    void Fields(FieldList& f) { f(FIELDS(Alpha, Tint, Face, Turn)); }
    // Comes once for each track of this component that is written, which lets a test count the
    // writes of a frame.
    void OnAnimated() override { ++changes; }
    void OnAnimationEvent(const std::string& event) override {
        events.push_back(event);
        // The hook is cleared before it is called. It therefore runs once, may set a new hook, and
        // may even destroy this object, since no member is used afterwards.
        if (onEvent) std::exchange(onEvent, nullptr)();
    }
    // Hands over the events and empties the list, so each check sees only what came since the last
    // one.
    std::vector<std::string> Events() { return std::exchange(events, {}); }
    int changes = 0;
    std::vector<std::string> events;
    Callback<> onEvent;
};
REGISTER_COMPONENT(Puppet);

struct AnimationTest : testing::Test, TestWorld {
    std::shared_ptr<AnimationClip> Clip(const std::string& path, const std::string& text) {
        Author("animations/" + path + ".json", text);
        return Assets::Load<AnimationClip>(path);
    }
    // Has to stand before puppet, which is added to it; members are initialised in the order of
    // their declaration.
    Object& object = Object::Create("puppet");
    Puppet& puppet = object.Add<Puppet>();
};

TEST_F(AnimationTest, AClipTakesItsWholeLengthAndIsSeenFromItsStart) {
    Author("animations/Fade.json", R"({ "length": 1, "tracks": { "Alpha": [[0, 0], [1, 1]] } })");
    Author("templates/Popup.json",
           R"({ "Puppet": {}, "Animation": { "Clip": "Fade", "PlayOnActivation": true } })");
    Object& popup = Assets::Load<Template>("Popup")->Instantiate(nullptr, false);
    Animation& animation = *popup.Get<Animation>();
    const float& alpha = popup.Get<Puppet>()->Alpha;
    EXPECT_FALSE(animation.IsPlaying());
    // The second round begins with Alpha still at 0.75 and has to show 0 again on activation.
    for (int life = 0; life < 2; ++life) {  // a pool uses it again
        popup.SetActive(true);
        EXPECT_TRUE(animation.IsPlaying());
        EXPECT_EQ(alpha, 0) << "the activation shows the start of the clip at once";
        world.RunFrame(30);
        EXPECT_TRUE(animation.IsPlaying()) << "even a long first frame doesn't skip the clip";
        EXPECT_EQ(alpha, 0);
        world.RunFrame(0.75f);
        EXPECT_EQ(alpha, 0.75f);
        popup.SetActive(false);
        EXPECT_FALSE(animation.IsPlaying());
        world.RunFrame(0.25f);
        EXPECT_EQ(alpha, 0.75f) << "inactive objects stand still";
    }
    popup.SetActive(true);
    // Uses up the first frame, which doesn't advance the clip, so that the frames below add up
    // from 0.
    world.RunFrame(0);
    // The clip still plays at 0.25, 0.5 and 0.75 and ends on reaching 1, with its last value
    // written.
    for (const bool playing : {true, true, true, false}) {
        world.RunFrame(0.25f);
        EXPECT_EQ(animation.IsPlaying(), playing) << alpha;
    }
    EXPECT_EQ(alpha, 1);
}

TEST_F(AnimationTest, TracksMoveAllKindsOfValues) {
    Object& arm = Object::Create("Arm", &object);
    Object& hand = Object::Create("Hand", &arm);
    arm.SetLocalPosition({5, 6, 7});
    arm.Add<MeshRenderer>();
    Animation& animation = object.Add<Animation>();
    // The names cover a field alone, a field with its component, a child by dots or slashes, one
    // axis, a material value and the active state.
    animation.Add(Clip("All", R"({ "length": 2, "tracks": {
        "Alpha": [[0, 0], [1, 1, "QuadIn"], [1, 5], [2, 5]],
        "Puppet.Tint": [[0, "#000000"], [2, "#ffffff"]],
        "Face": [[0, "calm"], [1, "angry"]],
        "Turn": [[0, [0, 0, 0]], [2, [0, 90, 0]]],
        "Arm.position.y": [[0, 0], [2, 10]],
        "Arm.Hand.rotation": [[0, [0, 0, 0]], [2, [0, 0, 720]]],
        "Arm/Hand.scale": [[0, 1], [2, 3]],
        "Arm.MeshRenderer._Alpha": [[0, 1], [2, 0]],
        "Arm.Hand.active": [[0, true], [1.5, false]] } })"));
    for (const Fault& fault : assets.Problems()) ADD_FAILURE() << fault.Text();

    // A quarter of the way through most tracks: y is 10 / 4 = 2.5, the scale 1 + 2 / 4 = 1.5 and
    // _Alpha 1 - 1 / 4 = 0.75. Alpha is halfway to its key at 1, and QuadIn makes 0.5 * 0.5 = 0.25
    // of it. Sampling writes values without starting to play.
    EXPECT_TRUE(animation.Sample("All", 0.5f));
    EXPECT_FALSE(animation.IsPlaying());
    EXPECT_FLOAT_EQ(puppet.Alpha, 0.25f);
    EXPECT_FLOAT_EQ(puppet.Tint.g, 0.25f);
    EXPECT_EQ(puppet.Tint.a, 1);
    // Texts can't be blended, so a key holds until the next one is reached.
    EXPECT_EQ(puppet.Face, "calm");
    EXPECT_EQ(arm.LocalPosition(), vec3(5, 2.5f, 7)) << "a track of one axis leaves the others alone";
    EXPECT_NEAR(ToEuler(hand.LocalRotation()).z, 180, 1e-3)
        << "720 degrees are two full turns: a quarter of them is 180";
    EXPECT_EQ(hand.LocalScale(), vec3(1.5f));
    EXPECT_FLOAT_EQ(arm.Get<MeshRenderer>()->OwnMaterial().GetValue(ShaderValueId("_Alpha")), 0.75f);
    EXPECT_TRUE(hand.IsActive());

    animation.Sample("All", 1);
    EXPECT_EQ(puppet.Alpha, 5) << "two keys at one time are a jump";
    EXPECT_EQ(puppet.Face, "angry");
    EXPECT_NEAR(ToEuler(puppet.Turn).y, 45, 1e-3);
    // A time past the end gives the last keys.
    animation.Sample("All", 99);
    EXPECT_FALSE(hand.IsActive());
    EXPECT_EQ(puppet.Tint, vec4(1));
    animation.Rewind();
    EXPECT_FALSE(hand.IsActive()) << "Rewind does nothing before a clip has played";

    animation.Play("All");
    // Play has written the start of the clip at once, without waiting for a frame.
    EXPECT_TRUE(hand.IsActive());
    world.RunFrame(0);
    // Goes past the last key of Face at 1, so the next frame, to 1.5, has nothing new to write for
    // it.
    world.RunFrame(1.25f);
    const int before = puppet.changes;
    world.RunFrame(0.25f);
    EXPECT_EQ(puppet.changes, before + 3)
        << "Face has no new key, so only the other three tracks are written";
    animation.Stop();
    // Now that a clip has played, Rewind goes back to its start, even though it was stopped.
    animation.Rewind();
    EXPECT_EQ(puppet.Face, "calm");
}

TEST_F(AnimationTest, ElementsOfTheInterfaceFollowTheirClips) {
    Object& element = Object::Create("icon", &Object::Create("canvas").Add<Canvas>().Owner());
    element.Add<Image>();
    Rectangle& rectangle = Rectangle::Of(element);
    // With both anchors in one point the size comes from SizeDelta alone: 0 now and 10 at the
    // start of the clip.
    rectangle.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    // The place depends on the canvas, so the movement is measured from here.
    const float middle = element.LocalPosition().y;
    EXPECT_EQ(rectangle.Size(), vec2(0));
    element.Add<Animation>().Play(Clip("Grow", R"({ "length": 1, "tracks": {
        "AnchoredPosition.y": [[0, 0], [1, 100]], "SizeDelta": [[0, [10, 10]], [1, [30, 50]]],
        "Color.a": [[0, 0], [1, 1]] } })"));
    EXPECT_EQ(rectangle.Size(), vec2(10));
    world.RunFrame(0);
    world.RunFrame(0.5f);
    // Halfway: 10 + 20 / 2 = 20 and 10 + 40 / 2 = 30.
    EXPECT_EQ(rectangle.Size(), vec2(20, 30));
    EXPECT_EQ(element.LocalPosition().y, middle + 50);
    EXPECT_EQ(element.Get<Image>()->Color(), vec4(1, 1, 1, 0.5f));
}

TEST_F(AnimationTest, EventsComeOnceAndInOrderWhateverTheFrameLength) {
    Animation& animation = object.Add<Animation>();
    // The events are listed out of order on purpose; they must come sorted by time.
    animation.Add(Clip("Hit", R"({ "length": 1, "events": [[1, "end"], [0, "start"], [0.5, "hit"]] })"));
    animation.Add(Clip("Loop", R"({ "length": 1, "loop": true, "events": [[0.5, "beat"]] })"));
    // Eleven of the twelve frames count. Those of 0.1 seconds make 1.1, just past the end, while
    // one of 5 seconds passes the later events in a single step.
    for (const float frame : {0.1f, 0.4f, 5.0f}) {
        animation.Play("Hit");
        EXPECT_THAT(puppet.Events(), ElementsAre());
        for (int i = 0; i < 12; ++i) world.RunFrame(frame);
        EXPECT_THAT(puppet.Events(), ElementsAre("start", "hit", "end")) << frame;
    }
    int beats = 0;
    object.Add<velmora::AnimationEventReceiver>().WaitForEvent("beat", Callback<>::Do([&] { ++beats; }));
    animation.Play("Loop");
    world.RunFrame(0);
    // Three seconds in all, so the beat at 0.5 comes in each of three rounds.
    for (int i = 0; i < 12; ++i) world.RunFrame(0.25f);
    EXPECT_EQ(puppet.Events().size(), 3u);
    EXPECT_EQ(beats, 1) << "WaitForEvent calls its callback only once";
    EXPECT_TRUE(animation.IsPlaying());

    // A listener that begins another clip ends this one; its other events don't come.
    animation.Play("Hit");
    puppet.onEvent = Callback<>::Do([&] { animation.Play("Loop"); });
    world.RunFrame(0);
    // This is the first frame of "Loop", so even 10 seconds don't advance it and no beat is heard.
    world.RunFrame(10);
    EXPECT_THAT(puppet.Events(), ElementsAre("start"));
    EXPECT_TRUE(animation.IsPlaying("Loop"));
    // The beat at 0.5 destroys the object in the middle of its own animation. The last frame runs
    // without it, and nothing may be read through puppet any more.
    puppet.onEvent = Callback<>::Do([&] { object.Destroy(); });
    world.RunFrame(0.75f);
    world.RunFrame(0.75f);
}

TEST_F(AnimationTest, SpeedCanChangeWhilePlaying) {
    Animation& animation = object.Add<Animation>();
    const auto clip = Clip("fx/Appear", R"({ "length": 3, "tracks": { "Alpha": [[0, 0], [3, 3]] } })");
    // Nothing has been added yet, so there is no clip to play, neither by default nor by name.
    EXPECT_FALSE(animation.Play());
    EXPECT_FALSE(animation.Play("Appear"));
    // Playing a clip also adds it, and its name is the last part of the path: "Appear" without
    // "fx/".
    EXPECT_TRUE(animation.Play(clip));
    world.RunFrame(0.5f);
    world.RunFrame(0.5f);
    animation.SetSpeed("Appear", 3);
    // The first frame counts 0 and the second 0.5. At speed 3 this one adds 1.5, which makes 2.
    world.RunFrame(0.5f);
    EXPECT_EQ(puppet.Alpha, 2);
    // At speed 0 the clip stands still but isn't over.
    animation.SetSpeed(0);
    world.RunFrame(9);
    EXPECT_TRUE(animation.IsPlaying());
    EXPECT_EQ(puppet.Alpha, 2);
    object.SetActive(false);
    object.SetActive(true);
    animation.Play("Appear");
    world.RunFrame(1);
    world.RunFrame(1);
    EXPECT_EQ(puppet.Alpha, 1) << "a pooled object begins with the authored speed";
}

TEST_F(AnimationTest, AnAnimatorGoesFromStateToState) {
    Author("animations/Idle.json", R"({ "length": 1, "loop": true, "tracks": { "Face": [[0, "idle"]] } })");
    Author("animations/Open.json", R"({ "length": 1, "tracks": { "Face": [[0, "open"]] } })");
    // The first state is where the animator begins. "Then" names the trigger that follows when the
    // clip has ended.
    Author("templates/Chest.json", R"({ "Puppet": {}, "Animator": { "States": [
        { "Trigger": "init", "Clip": "Idle" }, { "Trigger": "open", "Clip": "Open", "Then": "init" }] } })");
    Object& chest = Assets::Load<Template>("Chest")->Instantiate(nullptr, false);
    for (const Fault& fault : assets.Problems()) ADD_FAILURE() << fault.Text();
    Animator& animator = *chest.Get<Animator>();
    const std::string& face = chest.Get<Puppet>()->Face;

    // The trigger is remembered until the activation and then takes the place of the first state.
    animator.SetTrigger("open");  // before its activation, as pools do it
    chest.SetActive(true);
    world.RunFrame(0.5f);
    EXPECT_EQ(face, "open");
    world.RunFrame(0.5f);
    animator.SetTrigger("unknown");
    EXPECT_EQ(face, "open");
    // The three frames count 0, 0.5 and 0.5, so the clip of length 1 ends here and its "Then"
    // leads to "init". The unknown trigger has changed nothing.
    world.RunFrame(0.5f);
    EXPECT_EQ(face, "idle");
    animator.SetTrigger("open");
    chest.SetActive(false);
    chest.SetActive(true);
    EXPECT_EQ(face, "idle") << "a reactivated object begins with its first state";
}

TEST_F(AnimationTest, FaultsNameTheirLine) {
    LogRecorder log;
    const auto clip = Clip("Bad", R"({
        "length": 1,
        "speed": 2,
        "tracks": {
            "Alpha": [[0, 0], [1, 1, "Quadratic"]],
            "Face": [[0.5, "a"], [0.2, "b"]],
            "Nobody.Alpha": [[0, 0]],
            "Tint.x": [[0, "red"]],
            "Alpha.x": [[0, 0]]
        },
        "events": [["now", "hit"]]
    })");
    // Faults don't prevent the loading; the clip can still be used.
    ASSERT_TRUE(clip);
    // Compares only where the faults are, so their wording may change.
    const auto lines = [](const Faults& faults) {
        std::vector<int> all;
        for (const Fault& fault : faults) all.push_back(fault.line);
        return all;
    };
    // Counted from the opening brace as 1: the "speed" entry, the unknown easing, the keys out of
    // order and the event time that is no number.
    EXPECT_THAT(lines(assets.Problems()), testing::UnorderedElementsAre(3, 5, 6, 11));
    // The other faults only show when the clip is used on an object.
    Animation& animation = object.Add<Animation>();
    animation.Play(clip);
    EXPECT_TRUE(log.Has("animations/Bad.json:7"));
    Faults faults;
    animation.Check(faults);
    // The puppet has no child "Nobody", and Alpha is a single number without an x.
    EXPECT_THAT(lines(faults), testing::UnorderedElementsAre(7, 9));
}

}  // namespace
}  // namespace engine
