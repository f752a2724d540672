/*
 * Loads small scenes from JSON templates through a controller, and checks the life of the view
 * controllers and assets that come with them. The star controllers write each step to a shared
 * journal, which the tests compare after stepping the game. The later tests turn to the asset
 * loader: what it reports, what it keeps, and what its end cancels.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/TemplateTree.h"

#include "Kavo/Core/Controllers/ViewControllerWithResultBase.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Shared by the whole file, because the container makes the star controllers and the tests hold no
// reference to them.
std::vector<std::string> journal;

class StarView : public Component, public virtual IView {
public:
    BOOST_DESCRIBE_CLASS(StarView, (Component), (), (), ())
};
COMPONENT(StarView);

// Has no controller registered for its own class, to show that a base class's registration doesn't
// count.
class BigStarView : public StarView {
    BOOST_DESCRIBE_CLASS(BigStarView, (StarView), (), (), ())
};
COMPONENT(BigStarView);

// Fails as the name of its view's object says.
class StarController final : public ViewController<StarView>, public IInitializable, public IStartable {
public:
    void Initialize() override {
        // Kept in a field, since Dispose() writes the name when the view may be gone.
        _name = View()->Owner().Name();
        journal.push_back(_name + " initialized");
        if (_name == "FailsToInitialize") {
            throw InvalidOperationError("no light");
        }
    }
    Task<> StartAsync(CancellationToken token) override {
        // Leaves a frame between the two steps, in which a test can cancel the load.
        co_await NextFrame(token);
        journal.push_back(_name + " started");
        if (_name == "FailsToStart") {
            throw InvalidOperationError("no light");
        }
    }
    void Dispose() override {
        ViewController::Dispose();
        journal.push_back(_name + " disposed");
    }

private:
    std::string _name;
};

// Makes the loading methods public, so that the tests can call them from outside.
class SkyController final : public ViewControllerWithResultBase<> {
public:
    using ViewControllerWithResultBase::Assets;
    using ViewControllerWithResultBase::LoadViewAsync;
};

class ViewControllerTests : public testing::Test {
protected:
    ViewControllerTests() {
        // The journal outlives the fixture, so entries of the previous test would still be in it.
        journal.clear();
        sky = tree.Root->Execute<SkyController>();
    }
    Task<Handle<SceneObject>> Load(std::string children, CancellationToken token = {}) {
        // The argument is the JSON object of the children, so every call defines "Sky" anew.
        Assets::Add("Sky", R"({ "children": )" + children + "}");
        return sky->LoadViewAsync("Sky", nullptr, std::move(token));
    }

    TestTree tree{[](ContainerBuilder& builder) { RegisterViewController<StarController, StarView>(builder); }};
    Ref<SkyController> sky;
};

}  // namespace

TEST_F(ViewControllerTests, EachViewGetsItsOwnControllerUntilOneOfThemGoes) {
    auto load = Load(R"({ "A": { "StarView": {}, "children": { "B": { "StarView": {}, "active": false } } },
                          "C": { "BigStarView": {} } })");
    tree.Game.Step(0.1);
    auto root = load.State()->Value.value();
    // A has started before B is initialized. B gets its controller although its object is
    // inactive, and C gets none.
    EXPECT_THAT(journal, ElementsAre("A initialized", "A started", "B initialized", "B started"));

    journal.clear();
    Destroy(root->Find("B"));
    tree.Game.StepFrame();
    EXPECT_THAT(journal, ElementsAre("B disposed"));

    sky->Dispose();
    tree.Game.StepFrame();
    EXPECT_FALSE(root);
    // B's controller is disposed a second time here: first it went with its view, now with the
    // controller that loaded it.
    EXPECT_THAT(journal, ElementsAre("B disposed", "A disposed", "B disposed"));
}

TEST_F(ViewControllerTests, AControllerThatCannotStartIsDisposed) {
    for (std::string name : {"FailsToInitialize", "FailsToStart"}) {
        journal.clear();
        auto load = Load(
            Text::Format(R"({ "{name}": { "StarView": {} }, "B": { "StarView": {} } })", Text::Named("name", name)));
        tree.Game.Step(0.1);
        EXPECT_EQ(Describe(load.State()->Error()), "InvalidOperationException : no light");
        EXPECT_EQ(journal.back(), name + " disposed");
    }
    journal.clear();
    CancellationSource source;
    auto load = Load(R"({ "A": { "StarView": {} } })", source.Token());
    // After one frame A is initialized and still waits in StartAsync(), so the cancellation comes
    // before "A started".
    tree.Game.StepFrame();
    source.Cancel();
    EXPECT_EQ(load.Status(), TaskStatus::Cancelled);
    EXPECT_THAT(journal, ElementsAre("A initialized", "A disposed"));
}

TEST_F(ViewControllerTests, ALoaderReportsWhatFailsAndEndsWithItsOwner) {
    Annalo::CapturedLog log;
    // This asset exists but is no valid JSON, while "Missing" was never added.
    Assets::Add("Broken", "{");
    auto missing = sky->LoadViewAsync("Missing", nullptr, {});
    auto broken = sky->Assets().LoadAssetAsync<JsonValue>("Broken");
    tree.Game.Step(0.1);
    EXPECT_EQ(Describe(missing.State()->Error()),
              "InvalidOperationException : The view 'Missing' could not be loaded.");
    // A failed asset load completes with null, unlike the view load above, which ends with an
    // error. Both are logged.
    EXPECT_FALSE(broken.State()->Value.value());
    EXPECT_THAT(
        log.Lines(),
        testing::UnorderedElementsAre(
            testing::StartsWith("ERROR|ErrorHandler|Failed to instantiate addressable 'Missing' --> AssetException"),
            testing::StartsWith("ERROR|ErrorHandler|Failed to load addressable 'Broken' --> AssetException")));

    Assets::Add("Sky", "{}");
    auto starless = sky->LoadViewAsync<StarView>("Sky", nullptr, {});
    tree.Game.Step(0.1);
    EXPECT_EQ(Describe(starless.State()->Error()), "InvalidOperationException : 'Sky' has no StarView.");

    // This instance is finished before the loader ends, and the next one is still under way when
    // it does.
    auto kept = sky->Assets().InstantiateResourceAsync("Sky", nullptr);
    tree.Game.Step(0.1);
    auto late = sky->Assets().InstantiateAsync("Sky", nullptr);
    sky->Dispose();
    EXPECT_EQ(late.Status(), TaskStatus::Cancelled);
    tree.Game.StepFrame();
    EXPECT_TRUE(kept.State()->Value->Object);
    // The instance outlived its loader because the task's result held it. Letting go of the result
    // removes it from the world.
    kept = {};
    tree.Game.StepFrame();
    EXPECT_TRUE(tree.Game.World->Roots().empty());
}

TEST_F(ViewControllerTests, ALoaderKeepsWhatItLoadedUntilItEnds) {
    Assets::Add("Sky", R"({ "StarView": {} })");
    // Loads the same key as a plain document too, so the loader has two different assets to keep.
    Forget(sky->Assets().LoadAssetAsync<JsonValue>("Sky"));
    auto view = sky->LoadViewAsync<StarView>("Sky", nullptr, {});
    tree.Game.Step(0.1);
    Destroy(&view.State()->Value.value()->Owner());
    tree.Game.StepFrame();
    // Weak references don't keep the assets alive themselves. That they haven't expired after the
    // instance was destroyed shows that the loader still holds them.
    const Weak<const void> document = Assets::Load<JsonValue>("Sky");
    const Weak<const void> original = Assets::Load<TemplateTree>("Sky");
    EXPECT_FALSE(document.expired());
    EXPECT_FALSE(original.expired());
    sky->Dispose();
    EXPECT_TRUE(document.expired());
    EXPECT_TRUE(original.expired());
}

TEST_F(ViewControllerTests, WhoLoadsAfterItsEndIsCancelled) {
    // A scope of its own can be disposed together with the controller, without ending the one of
    // the test tree.
    const auto scope = tree.Scope->CreateScope([](ContainerBuilder&) {});
    const auto gone = scope->Create<SkyController>();
    gone->Initialize({}, {});
    gone->Dispose();
    scope->Dispose();
    // "Sky" isn't added in this test, so the load has to end as cancelled rather than fail on the
    // asset.
    EXPECT_EQ(gone->LoadViewAsync("Sky", nullptr, {}).Status(), TaskStatus::Cancelled);
}

}  // namespace Kavo::Core
