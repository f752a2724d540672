/*
 * Drives a clip player through simulated frames and checks the values it writes, the calls it
 * makes and the waits it ends. Each test starts from the same small tree and three clips: one that
 * moves members, one that only calls functions, and one that loops. Tracks act on the player's own
 * object or a named child, while calls also reach an actor on the object above. That actor logs
 * what it is told, so most tests play, step the game and compare the log. A clip keeps its time
 * and speed between plays, so the order of statements within a test matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Animation/StateAnimator.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/Scene/ComponentType.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Has the members that clips change and the functions that they call.
class Actor : public Component {
public:
    std::string Text = "-";
    Colour Tint;
    int Amount = 0;
    // Counts the calls of OnAnimated, to tell writes per frame from writes per track.
    int Writes = 0;
    std::vector<std::string> Log;
    // Lets a test run code in the middle of an event, even code that destroys this actor.
    std::function<void()> OnHit;

    void Hit() {
        // Logged before OnHit runs, since OnHit may destroy the object; nothing of the actor is
        // touched after it.
        Log.push_back("hit");
        if (OnHit) {
            OnHit();
        }
    }
    void Say(std::string text) { Log.push_back(std::move(text)); }
    void OnAnimated() override { ++Writes; }

private:
    // Clips reach just the members listed here. Writes, Log and OnHit are left out and serve the
    // tests alone.
    BOOST_DESCRIBE_CLASS(Actor, (Component), (Text, Tint, Amount, Hit, Say), (), ())
};
COMPONENT(Actor);

class ClipPlayerTest : public testing::Test {
protected:
    ClipPlayerTest() {
        // In "Shoot" the event at 0.5 is listed before the one at 0, and two events share the time
        // 0.3. The log thus shows both the sorting by time and the kept order of equals.
        Player->Clips = Json::Read<decltype(Player->Clips)>(R"({
            "Bounce": { "length": 0.6, "tracks": [
                { "member": "scale", "keys": [[0, 0], [0.4, 1.2], [0.6, 1]] },
                { "target": "Tile", "member": "position.y", "keys": [[0, 10], [0.6, 40]] },
                { "target": "Tile", "member": "rotation", "keys": [[0, 0], [0.6, 90]] },
                { "member": "tint", "keys": [[0, "#000000"], [0.6, "#FF0000"]] },
                { "member": "amount", "keys": [[0, 0], [0.6, 10]] },
                { "member": "text", "keys": [[0, "up"], [0.4, "down"]] },
                { "target": "Tile", "member": "active", "keys": [[0, true], [0.6, false]] } ] },
            "Shoot": { "length": 0.5, "events": [
                { "at": 0.5, "call": "Say", "with": "end" }, { "at": 0, "call": "Say", "with": "begin" },
                { "at": 0.3, "call": "Hit" }, { "at": 0.3, "call": "Say", "with": "then" } ] },
            "Spin": { "length": 1, "loop": true, "events": [{ "at": 0, "call": "Hit" }, { "at": 0.5, "call": "Say", "with": "half" }],
                "tracks": [{ "member": "position.x", "keys": [[0, 0], [1, 8]] }] } })");
    }
    // Empties the log as well, so the next check sees only later calls. Hero must still exist.
    std::vector<std::string> TakeLog() { return std::exchange(Hero->Log, {}); }

    // Members are built in the order of their declaration, so the game exists before the objects
    // below and outlives their handles.
    TestGame Game;
    // The actor stands above the player, as a view above its parts.
    Handle<SceneObject> Root = SceneObject::Create("Root");
    Handle<Actor> Hero = Root->Add<Actor>();
    Handle<SceneObject> Part = SceneObject::Create("Part", Root.Get());
    Handle<SceneObject> Tile = SceneObject::Create("Tile", Part.Get());
    Handle<ClipPlayer> Player = Part->Add<ClipPlayer>();
};

TEST_F(ClipPlayerTest, MovesWhatItsTracksName) {
    // Tracks without a target look on the player's own object and not above it, so Hero on the
    // root would not serve here.
    auto actor = Part->Add<Actor>();
    auto& part = Part->OwnTransform();
    auto& tile = Tile->OwnTransform();
    tile.SetLocalPosition({3, 0, 0});
    Player->Play("Bounce");
    EXPECT_EQ(part.LocalScale(), Vector3(0, 0, 0));
    EXPECT_EQ(actor->Text, "up");
    Game.Step(0.2);
    // A third of the clip has passed: scale is 1.2 * 0.2 / 0.4 = 0.6, the height 10 + 30 / 3 = 20,
    // and the amount 10 / 3, cut to 3.
    EXPECT_NEAR(part.LocalScale().Z, 0.6f, 1e-4);
    EXPECT_NEAR(tile.LocalPosition().Y, 20, 1e-3);
    // A track on one axis leaves the others as they were.
    EXPECT_EQ(tile.LocalPosition().X, 3);
    EXPECT_NEAR(tile.LocalEuler().Z, 30, 1e-3);
    EXPECT_NEAR(actor->Tint.R, 1.0f / 3, 1e-4);
    EXPECT_EQ(actor->Amount, 3);
    // Three tracks write to this actor, yet 13 is no multiple of three: OnAnimated comes once for
    // all writes of a moment, the one in Play included.
    EXPECT_EQ(actor->Writes, 13);
    Game.Step(0.4);
    EXPECT_FALSE(Player->IsPlaying());
    // A clip that ends goes back to time 0, but the members keep the values of its last frame.
    EXPECT_EQ(Player->Find("Bounce")->Time, 0);
    EXPECT_EQ(part.LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(actor->Text, "down");
    EXPECT_FALSE(Tile->IsActiveSelf());

    Player->ShowFirstFrame("Bounce");
    EXPECT_EQ(part.LocalScale().X, 0);
    // Sample takes a share of the length, not seconds: 0.5 of 0.6 is 0.3 s, where scale is 1.2 *
    // 0.3 / 0.4 = 0.9. At 0.5 s it would be 1.1.
    Player->Sample("Bounce", 0.5);
    EXPECT_NEAR(part.LocalScale().X, 0.9f, 1e-4);
    Player->ShowLastFrame();
    EXPECT_EQ(part.LocalScale().X, 1);
    EXPECT_FALSE(Player->IsPlaying());
}

TEST_F(ClipPlayerTest, CallsEachEventOnceAndInOrderAtAnySpeed) {
    // The frames range from a fraction of the gap between events to one that passes the whole clip
    // at once.
    for (double frame : {1.0 / 60, 0.07, 0.3, 3.0}) {
        for (float speed : {1.0f, 2.5f}) {
            Player->Find("Shoot")->Speed = speed;
            Player->Play("Shoot");
            // Runs for at least 0.6 s, which is enough for the clip of 0.5 s even at speed 1.
            for (double time = 0; time < 0.6; time += frame) {
                Game.StepFrame(frame);
            }
            EXPECT_THAT(TakeLog(), ElementsAre("begin", "hit", "then", "end")) << frame << " " << speed;
            // Also a condition for the next round, as Play doesn't restart a clip that still
            // plays.
            EXPECT_FALSE(Player->IsPlaying());
        }
    }
    Player->Play("Spin");
    Game.Step(1);
    // The second "hit" belongs to the start of the second turn, which falls on the end of the
    // first.
    EXPECT_THAT(TakeLog(), ElementsAre("hit", "half", "hit"));
    Game.StepFrame(0.25);
    EXPECT_NEAR(Part->OwnTransform().LocalPosition().X, 2, 1e-3);
    Game.StepFrame(0.3);
    Game.StepFrame(0.3);
    // The clip went from 0.25 to 0.85 of its turn and passed only the event at 0.5.
    EXPECT_THAT(TakeLog(), ElementsAre("half"));
    // At this speed a frame passes several turns of the clip.
    Player->Find("Spin")->Speed = 9;
    // 0.25 s at speed 9 are 2.25 turns, from 0.85 to 3.1. They pass 1, 1.5, 2, 2.5 and 3, hence
    // five calls in this order.
    Game.StepFrame(0.25);
    EXPECT_THAT(TakeLog(), ElementsAre("hit", "half", "hit", "half", "hit"));
}

TEST_F(ClipPlayerTest, ALoopOfNoLengthEndsItsFrame) {
    // About 1e29 turns of this length fit into 0.1 s, so calling the event for each would never
    // return.
    Player->Add(std::make_shared<Clip>(
        Clip{.Name = "Blink", .Length = 1e-30f, .Loop = true, .Events = {{.At = 0, .Call = "Hit"}}}));
    Player->Play("Blink");
    Game.Step(0.1);
    // Only an upper bound: it matters that the frame ends, not how many calls were made.
    EXPECT_LE(TakeLog().size(), 101u);
}

TEST_F(ClipPlayerTest, BackwardsAndSampledClipsCallNothing) {
    auto* shoot = Player->Find("Shoot");
    shoot->Speed = -1;
    // Backwards play has to start at the end. Play goes on from the clip's stored time, so this
    // comes before it.
    shoot->SetNormalizedTime(1);
    Player->Play("Shoot");
    Game.Step(0.25);
    EXPECT_NEAR(shoot->Time, 0.25, 1e-4);
    Game.Step(0.25);
    EXPECT_FALSE(Player->IsPlaying());
    // 0.7 of the length is 0.35 s, past three of the four events, and none may be called.
    Player->Sample("Shoot", 0.7);
    // A jump in time calls none of the events that it skips.
    shoot->Speed = 1;
    // 0.8 of the length is 0.4 s, so only the event at 0.5 is still ahead.
    shoot->SetNormalizedTime(0.8);
    Player->Play("Shoot");
    Game.Step(0.2);
    // The log was not taken before, so this one entry also proves that the backwards play and the
    // sample called nothing.
    EXPECT_THAT(TakeLog(), ElementsAre("end"));
}

TEST_F(ClipPlayerTest, ABrokenTrackCostsNeitherTheClipNorItsEvents) {
    // "many" is no number for the amount, so the first track can't be read. The second track and
    // the event must work all the same.
    Player->Add(std::make_shared<Clip>(Json::Read<Clip>(R"({ "name": "Broken", "length": 0.1, "tracks": [
        { "member": "amount", "keys": [[0, "many"]] }, { "member": "position.x", "keys": [[0, 0], [0.1, 5]] } ],
        "events": [{ "at": 0.1, "call": "Hit" }] })")));
    Part->Add<Actor>();
    auto wait = Player->PlayAsync("Broken");
    Game.Step(0.1);
    EXPECT_TRUE(wait.IsFinished());
    EXPECT_EQ(Part->OwnTransform().LocalPosition().X, 5);
    // The actor on the player's own object gets the call, though Hero above has the function too.
    EXPECT_THAT(Part->Get<Actor>()->Log, ElementsAre("hit"));
    EXPECT_FALSE(TestGame::TakeErrors().empty());
}

TEST_F(ClipPlayerTest, TellsOfEachTargetMemberAndCallThatNobodyHas) {
    const CapturedErrors errors;
    Player->Add(std::make_shared<Clip>(Json::Read<Clip>(R"({ "name": "Astray", "length": 0.1, "tracks": [
        { "target": "Door", "member": "position.x", "keys": [[0, 0]] }, { "member": "colour", "keys": [[0, 0]] } ],
        "events": [{ "at": 0.1, "call": "Open" }] })")));
    auto wait = Player->PlayAsync("Astray");
    Game.Step(0.1);
    EXPECT_TRUE(wait.IsFinished());
    // The exact list also shows that each fault is told once.
    EXPECT_THAT(errors.Lines(), ElementsAre(HasSubstr("\"position.x\" of \"Door\""), HasSubstr("\"colour\""),
                                            HasSubstr("calls \"Open\", which nobody has")));
}

TEST_F(ClipPlayerTest, AnEventMayEndAnything) {
    const CapturedErrors errors;  // "Bounce" also moves objects that only other tests have
    // Destroying the root comes last, since it takes Hero and the player with it.
    const std::function<void()> ends[] = {
        [&] { Player->Stop(); },
        [&] { Part->SetActive(false); },
        [&] { Player->Play("Bounce"); },
        [&] { Destroy(Root); },
    };
    for (const auto& end : ends) {
        // The second end switched the object off, and a player on an inactive object can't play.
        Part->SetActive(true);
        Hero->OnHit = end;
        Player->Play("Shoot");
        // This one frame passes 0.3, where both "Hit" and "then" are due.
        Game.StepFrame(0.32);
        // The player is tested first because the last end destroys it.
        EXPECT_FALSE(Player && Player->IsPlaying("Shoot"));
        if (Hero) {
            // "then" was due in the same frame but is dropped once the hit has ended the clip.
            // "begin" shows that each round starts from the front again.
            EXPECT_THAT(TakeLog(), ElementsAre("begin", "hit"));
        }
    }
}

TEST_F(ClipPlayerTest, WaitsEndWithTheClipOrItsObject) {
    struct Case {
        const char* Name;
        std::function<void(CancellationSource&)> Act;
        // The states expected of the waits from PlayAsync and PlayOrThrow. They differ only for a
        // cancelled token.
        TaskStatus Quiet, Throwing;
        // Whether "Shoot" still plays afterwards. Cancelling a wait doesn't stop the clip.
        bool LivesOn = false;
    };
    // "destroyed" must stay the last case, as the loop needs the player at the start of each
    // round.
    const Case cases[] = {
        {"plays to its end", [&](auto&) { Game.Step(0.5); }, TaskStatus::Completed, TaskStatus::Completed},
        {"still plays", [&](auto&) { Game.Step(0.4); }, TaskStatus::Pending, TaskStatus::Pending, true},
        {"cancelled", [](auto& source) { source.Cancel(); }, TaskStatus::Completed, TaskStatus::Cancelled, true},
        {"switched off", [&](auto&) { Root->SetActive(false), Game.StepFrame(); }, TaskStatus::Completed,
         TaskStatus::Completed},
        {"another clip", [&](auto&) { Player->Play("Spin"), Game.StepFrame(); }, TaskStatus::Completed,
         TaskStatus::Completed},
        {"destroyed", [&](auto&) { Destroy(Part), Game.StepFrame(), Game.StepFrame(); }, TaskStatus::Completed,
         TaskStatus::Completed},
    };
    for (const auto& [name, act, quiet, throwing, livesOn] : cases) {
        // Undoes what the case before left behind: an inactive root, or "Spin", which loops and
        // would never end by itself.
        Root->SetActive(true);
        Player->Stop();
        CancellationSource source;
        auto quietWait = Player->PlayAsync("Shoot", source.Token());
        // The clip already plays, so this second call joins it and both waits follow the same run.
        auto throwingWait = Player->PlayOrThrow("Shoot", source.Token());
        act(source);
        EXPECT_EQ(quietWait.Status(), quiet) << name;
        EXPECT_EQ(throwingWait.Status(), throwing) << name;
        EXPECT_EQ(Player && Player->IsPlaying("Shoot"), livesOn) << name;
        // Lets a clip that still plays run out, so no wait stays pending into the next case.
        Game.Step(Player ? 0.6 : 0);
    }
}

TEST_F(ClipPlayerTest, AnUnknownClipIsAnErrorAndEndsTheWaitInTheNextFrame) {
    const CapturedErrors errors;
    auto wait = Player->PlayAsync("Nothing");
    // The wait lasts until the next frame even with nothing to play, so a loop that awaits it
    // still lets frames pass.
    EXPECT_FALSE(wait.IsFinished());
    Game.StepFrame();
    EXPECT_TRUE(wait.IsFinished());
    EXPECT_THAT(errors.Lines(), ElementsAre(testing::HasSubstr("Nothing")));
}

TEST_F(ClipPlayerTest, ClipsFollowFadeAndWinOverTweens) {
    // "Bounce", queued below, has tracks for the members of an actor on this object.
    Part->Add<Actor>();
    auto& part = Part->OwnTransform();
    auto still = std::make_shared<Clip>(Json::Read<Clip>(
        R"({ "name": "Still", "length": 1, "tracks": [{ "member": "position", "keys": [[0, [100, 5, 0]]] }] })"));
    Player->Add(still);
    // Pulls the same position towards -50 throughout the test, so each position checked below
    // shows that the clip wins.
    auto tween = Tween::LocalMove(Part, {-50, 0, 0}, 10);
    Player->Play("Spin");
    Game.Step(0.5);
    EXPECT_NEAR(part.LocalPosition().X, 4, 1e-3);
    Player->Play("Spin");  // the clip plays on and doesn't restart
    EXPECT_NEAR(Player->Find("Spin")->NormalizedTime(), 0.5, 1e-3);

    Player->CrossFade("Still", 0.2f);
    EXPECT_TRUE(Player->IsPlaying("Spin"));
    Game.Step(0.1);
    // Halfway through the fade both clips count half: "Spin" has moved on to 8 * 0.6 = 4.8, and
    // "Still" holds 100.
    EXPECT_NEAR(part.LocalPosition().X, (4.8f + 100) / 2, 0.1f);
    // 0.25 s have passed since the fade of 0.2 s began, so only "Still" is left.
    Game.Step(0.15);
    EXPECT_FALSE(Player->IsPlaying("Spin"));
    EXPECT_EQ(part.LocalPosition(), Vector3(100, 5, 0));

    Player->Queue("Bounce");
    EXPECT_FALSE(Player->IsPlaying("Bounce"));
    // "Still" reaches 1.05 s and so passes its length of 1, which lets the queued clip begin.
    Game.Step(0.8);
    EXPECT_TRUE(Player->IsPlaying("Bounce"));
    // The tween has run for 1.55 of its 10 s and would otherwise go on.
    tween.Kill();
}

TEST_F(ClipPlayerTest, ComesFromTemplatesWithItsClipsByKeyOrInPlace) {
    Assets::Add("Clips/Grow", R"({ "length": 0.5, "tracks": [{ "member": "scale", "keys": [[0, 1], [0.5, 3]] }] })");
    // "Closed" lasts 1 s, but the trigger needn't wait for its end: the clip of 0.5 s is over
    // within the 0.6 s stepped below.
    Assets::Add("Graphs/Chest", R"({ "states": { "Closed": { "length": 1 }, "Open": { "clip": "Clips/Grow" } },
                                     "transitions": [{ "from": "Closed", "to": "Open", "when": "Open" }] })");
    Assets::Add("Chest", R"({ "StateAnimator": { "graph": "Graphs/Chest" }, "children": { "Lid": {
        "Particles": { "lifetime": [1, 2], "burst": 3, "sizeOverLife": [[0, 1], [1, 0]] },
        "ClipPlayer": { "clips": { "Grow": "Clips/Grow", "Blink": { "length": 1 } }, "playOnEnable": true } } } })");
    // The second copy shows that playing the first changed nothing in the shared template and
    // clip.
    for (int copy = 0; copy < 2; ++copy) {
        auto chest = Instantiate(*Assets::Load<Template<>>("Chest"), nullptr);
        auto lid = chest->Find("Lid");
        EXPECT_TRUE(lid->Get<ClipPlayer>()->IsPlaying("Grow"));
        EXPECT_TRUE(lid->Get<ClipPlayer>()->Find("Blink"));
        EXPECT_EQ(lid->Get<Particles>()->MaxLifetime(), 2);
        chest->Get<StateAnimator>()->SetTrigger("Open");
        Game.Step(0.6);
        // The lid's own player and the chest's state animator play the same clip asset, each on
        // its own object.
        EXPECT_EQ(lid->OwnTransform().LocalScale().X, 3);
        EXPECT_EQ(chest->OwnTransform().LocalScale().X, 3);
    }
}

TEST_F(ClipPlayerTest, PlaysByItselfWhenToldSo) {
    Player->PlayOnEnable = true;
    Player->Default = "Shoot";
    // The object was already active when the flag was set, so it has to be switched off and on to
    // be enabled anew.
    Part->SetActive(false);
    Part->SetActive(true);
    Game.Step(0.2);
    EXPECT_THAT(TakeLog(), ElementsAre("begin"));
}

}  // namespace
}  // namespace Engine
