/*
 * Builds small object trees in a test game, drives them by activating, destroying and stepping
 * frames, and checks which hooks ran in which order. Probe components append each hook to one
 * shared list, so calls of different objects can be compared as a single sequence. A test usually
 * sets up its objects, empties the list, acts, and compares what has gathered since. Actions
 * planted in a probe let a test change the scene in the middle of a hook. The last tests look at
 * hierarchy, lookup, rectangles and pooling, mostly through plain values.
 */
#include "Engine/Scene/Scene.h"

#include <gmock/gmock.h>

#include "Engine/Scene/ObjectPool.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

using testing::ElementsAre;
using testing::IsEmpty;

// One list for all probes, outside them, so that it can still be read and added to after a
// component is gone.
static std::vector<std::string> calls;

// Notes its hooks as "object.Hook", and first does there what a test asks for.
class Probe : public Component {
public:
    // Keyed by the bare hook name, without the object's name. An entry stays until it is removed,
    // so its action runs at each call of that hook.
    std::map<std::string, std::function<void()>> Do;

    void OnCreated() override { Note("OnCreated"); }
    void OnEnabled() override { Note("OnEnabled"); }
    void OnDisabled() override { Note("OnDisabled"); }
    void OnDestroyed() override { Note("OnDestroyed"); }
    void OnRectChanged() override { Note("OnRectChanged"); }
    void OnChildrenChanged() override { Note("OnChildrenChanged"); }

protected:
    // Notes the hook before running its action, so a hook that throws still shows in the list, and
    // whatever the action sets off comes after it. The action runs from inside the map, so it must
    // not erase its own entry.
    void Note(const std::string& hook) {
        calls.push_back(Owner().Name() + "." + hook);
        if (auto action = Do.find(hook); action != Do.end()) {
            action->second();
        }
    }
};

// Not a component itself, so that lookups can be tested with a type that only some components
// implement.
class INamed {
public:
    virtual ~INamed() = default;
    virtual std::string Name() const = 0;
};

class FrameProbe : public Probe, public INamed {
public:
    int Worth = 7;

    std::string Name() const override { return Owner().Name(); }
    // Waits for ever, or until its object goes.
    Task<> Wait() {
        // Returns normally on cancellation, as the entry noted after it shows.
        co_await UntilCancelled(LifetimeToken());
        calls.push_back("wait ended");
        // Called for its failure: by now the component has no owner to give, and this is what ends
        // the task as Cancelled instead of finished.
        Owner();
    }

private:
    void Start() override { Note("Start"); }
    void Update() override { Note("Update"); }
    void LateUpdate() override { Note("LateUpdate"); }

    // Lists Worth as a public member, which lets a test find it by name and set it.
    BOOST_DESCRIBE_CLASS(FrameProbe, (), (Worth), (), ())
};

// Makes the class known by name. Probe has no such line, and ComponentType::Find gives null for
// it.
COMPONENT(FrameProbe);

class SceneTests : public testing::Test {
protected:
    // The list outlives the fixture, and each test gets a new fixture, so entries of an earlier
    // test have to go first.
    SceneTests() { calls.clear(); }

    // An object with a probe, whose hooks have not run yet if its parent is inactive.
    template <class T = Probe>
    Handle<T> Add(const char* name, SceneObject* parent = nullptr, bool isActive = true) {
        // Hands back the component, not the object; tests reach the object through Owner().
        return SceneObject::Create(name, parent, isActive)->Add<T>();
    }
    // Empties the list while returning it, so each check sees only what happened since the one
    // before. Called alone, it drops the noise of the setup.
    static std::vector<std::string> TakeCalls() { return std::exchange(calls, {}); }

    TestGame _game;
};

TEST_F(SceneTests, ActivatingRunsAllHooksParentsFirstBeforeTheNextStatement) {
    auto root = SceneObject::Create("root", nullptr, false);
    auto a = Add("a", root.Get());
    auto b = Add("b", &a->Owner());
    // Inactive in itself, so activating root doesn't reach it. It appears in none of the lists,
    // not even at destruction, because a component that had no OnCreated gets no OnDestroyed.
    auto off = Add("off", root.Get(), false);
    auto disabled = Add("disabled", root.Get());
    disabled->SetEnabled(false);
    auto c = Add("c", root.Get());
    EXPECT_THAT(TakeCalls(), IsEmpty());
    root->SetActive(true);
    // Two passes: everything is created before anything is enabled. A disabled component on an
    // active object is created too, and only its OnEnabled waits.
    EXPECT_THAT(TakeCalls(), ElementsAre("a.OnCreated", "b.OnCreated", "disabled.OnCreated", "c.OnCreated",
                                         "a.OnEnabled", "b.OnEnabled", "c.OnEnabled"));
    disabled->SetEnabled(true);
    root->SetActive(false);
    root->SetActive(true);
    // OnCreated doesn't come again; switching off and on repeats only the other two hooks.
    EXPECT_THAT(TakeCalls(),
                ElementsAre("disabled.OnEnabled", "a.OnDisabled", "b.OnDisabled", "disabled.OnDisabled", "c.OnDisabled",
                            "a.OnEnabled", "b.OnEnabled", "disabled.OnEnabled", "c.OnEnabled"));
    Destroy(root);
    _game.StepFrame();
    // Again two passes, parents first: all are disabled before the first is destroyed.
    EXPECT_THAT(TakeCalls(), ElementsAre("a.OnDisabled", "b.OnDisabled", "disabled.OnDisabled", "c.OnDisabled",
                                         "a.OnDestroyed", "b.OnDestroyed", "disabled.OnDestroyed", "c.OnDestroyed"));
    EXPECT_FALSE(off);
}

TEST_F(SceneTests, WhatAnEarlierHookSwitchedOffIsSkipped) {
    auto root = SceneObject::Create("root", nullptr, false);
    auto a = Add("a", root.Get());
    auto b = Add("b", root.Get());
    auto c = Add("c", root.Get());
    // Runs between the creation of a and that of b, so b is passed over in both passes. The next
    // action comes after c was created, so c misses only OnEnabled.
    a->Do["OnCreated"] = [&] { b->Owner().SetActive(false); };
    a->Do["OnEnabled"] = [&] { c->SetEnabled(false); };
    root->SetActive(true);
    EXPECT_THAT(TakeCalls(), ElementsAre("a.OnCreated", "c.OnCreated", "a.OnEnabled"));
    // If a hook switches the object on again, its component is enabled at once, before the others hear of anything.
    a->Do = {{"OnDisabled", [&] { root->SetActive(true); }}};
    c->SetEnabled(true);
    // Drops the OnEnabled that c has just noted.
    TakeCalls();
    root->SetActive(false);
    // The hook of a turns root on again while root is being turned off. The rest of the switching
    // off is then given up, so c hears neither hook and is still enabled.
    EXPECT_THAT(TakeCalls(), ElementsAre("a.OnDisabled", "a.OnEnabled"));
    EXPECT_TRUE(c->IsActiveAndEnabled());
    // The action holds the local root by reference, but the game lives on after this function, so
    // a later OnDisabled must not find it.
    a->Do.clear();
}

TEST_F(SceneTests, WhatCouldNotBeMadeStaysOff) {
    auto root = SceneObject::Create("root", nullptr, false);
    auto broken = Add<FrameProbe>("broken", root.Get());
    auto sound = Add("sound", root.Get());
    // The error doesn't reach the caller of SetActive. It is reported, and the next object is
    // created as usual.
    broken->Do["OnCreated"] = [] { throw InvalidOperationError("half"); };
    root->SetActive(true);
    // Switching it off and on is no second try: neither OnCreated nor OnEnabled follows, and the
    // frame brings no Start or Update.
    broken->SetEnabled(false);
    broken->SetEnabled(true);
    _game.StepFrame();
    EXPECT_THAT(TakeCalls(), ElementsAre("broken.OnCreated", "sound.OnCreated", "sound.OnEnabled"));
    EXPECT_FALSE(broken->IsActiveAndEnabled());
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("InvalidOperationException : half"));
}

TEST_F(SceneTests, FrameHooksRunInTheOrderOfEnablingFromTheNextPhaseOn) {
    auto a = Add<FrameProbe>("a");
    auto b = Add<FrameProbe>("b");
    TakeCalls();
    Handle<FrameProbe> late;
    // The guard keeps the second frame from adding another one.
    a->Do["Update"] = [&] {
        if (!late) {
            late = Add<FrameProbe>("late");
        }
    };
    _game.StepFrame();
    // The new object is created and enabled inside a's Update, but has no Start in this frame and
    // therefore no Update or LateUpdate either.
    EXPECT_THAT(TakeCalls(), ElementsAre("a.Start", "b.Start", "a.Update", "late.OnCreated", "late.OnEnabled",
                                         "b.Update", "a.LateUpdate", "b.LateUpdate"));
    // Enabling again puts a at the end, so the order is now b, late, a. It isn't started a second
    // time.
    a->SetEnabled(false);
    a->SetEnabled(true);
    b->Do["Update"] = [&] { late->SetEnabled(false); };
    late->Do["Start"] = [] { throw IoError("lost"); };
    TakeCalls();
    _game.StepFrame();
    // Only late has still to start, and its Start throws after being noted. Then b, now first,
    // disables late before its turn in the same phase, so no Update of it follows.
    EXPECT_THAT(TakeCalls(),
                ElementsAre("late.Start", "b.Update", "late.OnDisabled", "a.Update", "b.LateUpdate", "a.LateUpdate"));
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : lost"));
}

TEST_F(SceneTests, AnObjectDestroyedInItsOwnUpdateGoesInTheLayoutPhase) {
    auto parent = SceneObject::Create("parent");
    auto probe = Add<FrameProbe>("view", parent.Get());
    auto child = Add("child", &probe->Owner());
    probe->OwnTransform().SetLocalPosition({3, 4});
    probe->Do["Update"] = [&] {
        Destroy(&probe->Owner());
        // Destroying twice is allowed and gives no second round of hooks.
        Destroy(&probe->Owner());
        // The parent lets go of the object at once, while handles, position and path still work as
        // before until the layout phase.
        EXPECT_THAT(parent->Children(), IsEmpty());
        EXPECT_TRUE(probe && child && child->Owner().IsEnding());
        // The child lies at its parent's origin, so its place is that of view, (3, 4), still
        // counted through the dying parent.
        EXPECT_EQ(child->OwnTransform().Position(), Vector3(3, 4));
        EXPECT_EQ(child->Owner().Path(), "parent/view/child");
    };
    TakeCalls();
    _game.StepFrame();
    // LateUpdate still comes, since the object stays enabled until the end of the frame's updates.
    EXPECT_THAT(TakeCalls(), ElementsAre("view.Start", "view.Update", "view.LateUpdate", "view.OnDisabled",
                                         "child.OnDisabled", "view.OnDestroyed", "child.OnDestroyed"));
    EXPECT_FALSE(probe || child);
    EXPECT_THROW(probe->Name(), DestroyedError);
    // An empty handle fails with another error than one whose target was destroyed.
    EXPECT_THROW(Handle<FrameProbe>()->Name(), InvalidOperationError);
}

TEST_F(SceneTests, AComponentMayBeTakenAwayAlone) {
    auto probe = Add<FrameProbe>("a");
    // Taken now, because the handle can't lead to the object once the component is removed.
    auto& object = probe->Owner();
    auto wait = probe->Wait();
    probe->Do["Update"] = [&] { object.Remove(probe); };
    _game.StepFrame();
    // Unlike a destroyed object, a removed component gets no LateUpdate in the same frame.
    EXPECT_THAT(TakeCalls(), ElementsAre("a.OnCreated", "a.OnEnabled", "a.Start", "a.Update", "a.OnDisabled",
                                         "a.OnDestroyed", "wait ended"));
    EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(probe);
    // Asking for the base class would find a FrameProbe as well, so nothing of the kind is left.
    EXPECT_FALSE(object.Get<Probe>());
    _game.StepFrame();
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_THROW(object.Remove(probe), ArgumentError);
    // The transform can't be taken from its object.
    EXPECT_THROW(object.Remove(&object.OwnTransform()), ArgumentError);
}

TEST_F(SceneTests, DestructionKeepsItsFiveSteps) {
    auto probe = Add<FrameProbe>("view");
    auto killing = _game.World->Ending.Subscribe([&] {
        // Ending comes before any hook: the object counts as ending, but its components are still
        // enabled.
        EXPECT_TRUE(probe->Owner().IsEnding() && probe->IsActiveAndEnabled());
        calls.push_back("tweens killed");
    });
    auto resuming = _game.World->Gone.Subscribe([&] { calls.push_back("tweens awaited"); });
    // In OnDestroyed the handle still works; when the lifetime token is cancelled, it doesn't any
    // more.
    probe->Do["OnDestroyed"] = [&] { EXPECT_TRUE(probe); };
    // The coroutine keeps the component, which then leads nowhere.
    auto wait = probe->Wait();
    auto registration = probe->LifetimeToken().Register([&] { EXPECT_FALSE(probe); });
    Destroy(&probe->Owner(), 0.5);
    TakeCalls();
    // 0.4 of the 0.5 seconds pass, so the object must still be whole. The next frame adds the
    // missing 0.1.
    _game.Step(0.4);
    EXPECT_TRUE(probe && !probe->Owner().IsEnding());
    TakeCalls();
    _game.StepFrame(0.1);
    // Gone comes last, after the coroutines waiting on the lifetime token have been resumed.
    EXPECT_THAT(TakeCalls(), ElementsAre("view.Update", "view.LateUpdate", "tweens killed", "view.OnDisabled",
                                         "view.OnDestroyed", "wait ended", "tweens awaited"));
    EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
}

TEST_F(SceneTests, HooksOfDestructionMayDestroyCreateAndSaveObjects) {
    auto parent = SceneObject::Create("parent");
    auto a = Add("a", parent.Get());
    auto pooled = Add("pooled", &a->Owner());
    auto other = Add("other", parent.Get());
    auto below = Add("below", &other->Owner());
    Handle<Probe> made;
    a->Do["OnDisabled"] = [&] {
        // Moved out before its own turn, pooled is saved and stays enabled, though its former
        // parent is dying.
        pooled->Owner().SetParent(nullptr, Keep::Local);
        // First the child, then its parent, so that one object is marked for destruction both
        // alone and as part of a tree.
        Destroy(&below->Owner());
        Destroy(&other->Owner());
        made = Add("made", &a->Owner());
        // Switching a dying object on doesn't save it.
        a->Owner().SetActive(true);
    };
    Destroy(&a->Owner());
    _game.StepFrame();
    // One frame is enough for all of them, including what was destroyed or created during the
    // hook.
    EXPECT_FALSE(a || other || below || made);
    EXPECT_TRUE(pooled && pooled->IsActiveAndEnabled());
    EXPECT_FALSE(Scene::Current().Find("parent/other"));
    EXPECT_TRUE(Scene::Current().Find("pooled"));
}

TEST_F(SceneTests, WhatAHookMovesIntoTheDyingGoesToo) {
    auto pool = Add("pool");
    auto live = Add<FrameProbe>("live");
    // By now the hooks of destruction are running, so live joins later than any object in the
    // tests above.
    pool->Do["OnDestroyed"] = [&] { live->Owner().SetParent(&pool->Owner(), Keep::Local); };
    Destroy(&pool->Owner());
    // Allows a second frame for the latecomer, which must still get its own OnDestroyed.
    _game.StepFrame();
    _game.StepFrame();
    EXPECT_FALSE(live);
    EXPECT_EQ(calls.back(), "live.OnDestroyed");
}

TEST_F(SceneTests, ParentsAndSiblings) {
    auto canvas = SceneObject::Create("canvas");
    auto panel = SceneObject::Create("panel", canvas.Get());
    auto other = SceneObject::Create("other");
    auto watching = other->Add<Probe>();
    auto a = SceneObject::Create("a", panel.Get());
    auto b = SceneObject::Create("b", panel.Get());
    auto order = [&] {
        std::string names;
        for (const auto& child : panel->Children()) {
            names += child->Name();
        }
        return names;
    };
    auto c = SceneObject::Create("c", panel.Get());
    a->MoveToTop();
    // The top is the end of the list: the last sibling.
    EXPECT_EQ(order(), "bca");
    a->SetSiblingIndex(0);
    EXPECT_EQ(order(), "abc");
    b->SetSiblingIndex(2);
    // The index counts in the finished order: b leaves "ac" behind and becomes its third.
    EXPECT_EQ(order(), "acb");
    EXPECT_EQ(b->SiblingIndex(), 2u);
    // A bare name is found at any depth. A path may begin below the top, too, but each of its
    // steps must be a direct child, so "canvas/b" fails.
    EXPECT_EQ(canvas->Find("b"), b);
    EXPECT_EQ(_game.World->Find("canvas/panel/b"), b);
    EXPECT_EQ(_game.World->Find("panel/b"), b);
    EXPECT_FALSE(_game.World->Find("canvas/b"));

    // A parent can't go below its own child, which would close a circle.
    EXPECT_THROW(panel->SetParent(a.Get(), Keep::World), ArgumentError);
    panel->OwnTransform().SetLocalPosition({10, 20, 1});
    panel->OwnTransform().SetLocalScale({2, 2, 1});
    panel->OwnTransform().SetLocalEuler({0, 0, 90});
    a->OwnTransform().SetLocalPosition({1, 0});
    b->OwnTransform().SetLocalPosition({1, 0});
    other->OwnTransform().SetLocalEuler({0, 0, -90});
    TakeCalls();
    a->SetParent(other.Get(), Keep::World);
    b->SetParent(other.Get(), Keep::Local);
    // The new parent's components are told once for each child that arrives.
    EXPECT_THAT(TakeCalls(), ElementsAre("other.OnChildrenChanged", "other.OnChildrenChanged"));
    auto expectNear = [](Vector3 is, Vector3 should) {
        EXPECT_LT((is - should).Length(), 1e-4) << is.X << " " << is.Y << " " << is.Z;
    };
    // Below panel, (1, 0) was doubled to (2, 0), turned by 90 degrees to (0, 2) and moved by (10,
    // 20, 1).
    expectNear(a->OwnTransform().Position(), {10, 22, 1});
    expectNear(a->OwnTransform().LossyScale(), {2, 2, 1});
    expectNear(a->OwnTransform().Rotation() * Vector3(1, 0, 0), {0, 1, 0});
    expectNear(b->OwnTransform().LocalPosition(), {1, 0, 0});
    // Here the local (1, 0) was kept, and other's turn by -90 degrees makes it (0, -1).
    expectNear(b->OwnTransform().Position(), {0, -1, 0});
    // What is scaled to nothing must not make its new children useless.
    other->OwnTransform().SetLocalScale(0);
    c->SetParent(other.Get(), Keep::World);
    other->OwnTransform().SetLocalScale(1);
    // Below panel c appeared at (2, 2, 1). No local scale could keep that under zero, so its own
    // scale of 1 stays.
    expectNear(c->OwnTransform().LossyScale(), {1, 1, 1});
}

TEST_F(SceneTests, ComponentsAreFoundByTypeAndInterface) {
    auto root = SceneObject::Create("root");
    auto off = Add<FrameProbe>("off", root.Get(), false);
    auto first = Add<FrameProbe>("first", root.Get());
    auto deep = Add<FrameProbe>("deep", &first->Owner());
    auto second = Add("second", root.Get());
    // Goes through the tree in order and skips inactive objects unless told otherwise; off comes
    // first only with true.
    EXPECT_EQ(root->FindInChildren<INamed>()->Name(), "first");
    EXPECT_EQ(root->FindInChildren<INamed>(true)->Name(), "off");
    EXPECT_THAT(root->AllInChildren<INamed>(), ElementsAre(first, deep));
    EXPECT_EQ(root->AllInChildren<Probe>(true).size(), 4u);
    // The search begins at the object itself, and asking for a base class finds the derived
    // component.
    EXPECT_EQ(deep->FindInParents<Transform>(), Handle<RectTransform>(&deep->OwnTransform()));
    EXPECT_EQ(second->FindInParents<Probe>(), second);
    EXPECT_FALSE(second->Get<INamed>());
    EXPECT_TRUE(off->Get<INamed>());
}

TEST_F(SceneTests, ClassesAreKnownByNameWithTheirMembers) {
    const auto* type = ComponentType::Find("FrameProbe");
    ASSERT_TRUE(type);
    EXPECT_EQ(ComponentType::Find("Probe"), nullptr);
    EXPECT_TRUE(type->HasStart && type->HasUpdate && type->HasLateUpdate);
    // A class without a registered name still has a type, which knows that Probe overrides no
    // frame hooks.
    EXPECT_FALSE(ComponentType::Of<Probe>().HasStart || ComponentType::Of<Probe>().HasUpdate);
    struct Abstract : Component {
        virtual void Act() = 0;
    };
    EXPECT_THROW(SceneObject::Create("object")->Add<Abstract>(), InvalidOperationError);
    auto& component = SceneObject::Create("made")->Add(*type);
    // The member Worth goes by "worth" in a template. The value arrives in the component itself,
    // in place of the default 7.
    type->Members().FindInTemplate("worth")->Set(component.Whole(), 12);
    EXPECT_EQ(component.Get<FrameProbe>()->Worth, 12);
}

TEST_F(SceneTests, RectanglesHangOnTheirParentsByAnchors) {
    auto canvas = SceneObject::Create("canvas");
    // With the pivot in the middle, the canvas reaches from (-500, -1000) to (500, 1000); all
    // expected numbers below start from that.
    canvas->OwnTransform().SetSize({1000, 2000});
    auto probe = Add("panel", canvas.Get());
    auto& panel = probe->OwnTransform();
    EXPECT_EQ(panel.Rect(), (Rect{-500, -1000, 1000, 2000}));  // a new one fills its parent
    struct Case {
        Vector2 Min, Max, Pivot, Position, SizeDelta;
        Rect Expected;
        Vector2 Local, OffsetMin, OffsetMax;
    };
    for (const auto& c : {
             Case{{0.5f, 0.5f},
                  {0.5f, 0.5f},
                  {0.5f, 0.5f},
                  {10, 20},
                  {100, 50},
                  {-50, -25, 100, 50},
                  {10, 20},
                  {-40, -5},
                  {60, 45}},
             Case{{0, 0}, {1, 0}, {0, 0}, {30, 40}, {-60, 200}, {0, 0, 940, 200}, {-470, -960}, {30, 40}, {-30, 240}},
             Case{{1, 1}, {1, 1}, {1, 1}, {-5, -6}, {10, 10}, {-10, -10, 10, 10}, {495, 994}, {-15, -16}, {-5, -6}},
         }) {
        panel.SetAnchors(c.Min, c.Max);
        panel.SetPivot(c.Pivot);
        panel.SetAnchoredPosition(c.Position);
        panel.SetSizeDelta(c.SizeDelta);
        EXPECT_EQ(panel.Rect(), c.Expected);
        EXPECT_EQ(panel.LocalPosition().Xy(), c.Local);
        EXPECT_EQ(panel.OffsetMin(), c.OffsetMin);
        EXPECT_EQ(panel.OffsetMax(), c.OffsetMax);
        panel.SetOffsetMin({1, 2});
        panel.SetOffsetMax({300, 400});
        // Checked only after both were set: setting the upper right corner must leave the lower
        // left where it was.
        EXPECT_EQ(panel.OffsetMin(), Vector2(1, 2));
        EXPECT_EQ(panel.OffsetMax(), Vector2(300, 400));
        auto place = panel.AnchoredPosition();
        // The other way round: a new local position has to show in the anchored one.
        panel.SetLocalPosition(panel.LocalPosition() + Vector3(7, 8));
        EXPECT_EQ(panel.AnchoredPosition(), place + Vector2(7, 8));
    }
    panel.SetAnchors({0, 0}, {1, 1});
    panel.SetPivot({0.5f, 0.5f});
    panel.SetOffsetMin({100, 0});
    panel.SetOffsetMax({0, 0});
    TakeCalls();
    canvas->OwnTransform().SetSize({500, 1000});
    canvas->OwnTransform().SetAnchoredPosition({250, 500});
    canvas->OwnTransform().SetSize({500, 1000});
    // Only the first call changes the panel's rectangle, from 900 by 2000 to 400 by 1000. Moving
    // the canvas or setting the same size again tells nobody.
    EXPECT_THAT(TakeCalls(), ElementsAre("panel.OnRectChanged"));
    EXPECT_THAT(panel.WorldCorners(),
                ElementsAre(Vector3(100, 0), Vector3(100, 1000), Vector3(500, 1000), Vector3(500, 0)));
}

TEST_F(SceneTests, PoolsHandOutWhatWasReleased) {
    int made = 0;
    std::vector<int> destroyed;
    ObjectPool<int> pool({.Create = [&] { return ++made; }, .OnDestroy = [&](int item) { destroyed.push_back(item); }},
                         2);
    // Braces evaluate from left to right, so the items are 1, 2 and 3.
    std::vector<int> items{pool.Get(), pool.Get(), pool.Get()};
    for (int item : items) {
        pool.Release(item);
    }
    // The pool keeps two, so the third one released is destroyed at once.
    EXPECT_THAT(destroyed, ElementsAre(3));
    // It is in the pool already and must not be handed out twice.
    EXPECT_THROW(pool.Release(2), InvalidOperationError);
    // The last one released comes out first. That leaves only 1 for Clear, and the next Get has to
    // make a 4.
    EXPECT_EQ(pool.Get(), 2);
    pool.Clear();
    EXPECT_THAT(destroyed, ElementsAre(3, 1));
    EXPECT_EQ(pool.Get(), 4);
}

}  // namespace Engine
