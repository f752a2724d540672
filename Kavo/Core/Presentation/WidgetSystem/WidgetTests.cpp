/*
 * Runs widgets in a test scene with the presentation services installed: how their scopes nest and
 * end, when an id becomes free, and how long overlay items stay. The note widget's controller
 * writes its start and its end to a shared list, so that a test can compare the order of both
 * across nested scopes. Items of the overlay play on the test game's clock, which moves only when
 * a test steps it.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"

#include "Kavo/Core/Presentation/OverlaySystem/OverlaySystem.h"
#include "Kavo/Core/Presentation/PresentationInstaller.h"
#include "Kavo/Core/Presentation/WidgetSystem/WidgetBinder.h"
#include "Kavo/Core/Testing/TestScene.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Shared by all tests here, so the fixture empties it for each.
std::vector<std::string> calls;

struct Words {
    std::string Text;
};
BOOST_DESCRIBE_STRUCT(Words, (), (Text))

class NoteView : public WidgetView {
public:
    void RegisterIn(ContainerBuilder& builder) override { builder.RegisterInstance(Handle(this)); }
};

// Notes the words that it was given. The one with "outer" binds another note inside itself.
class NoteController final : public Object, public IInitializable {
public:
    NoteController(Ref<NoteView> view, Ref<WidgetInfo> info, Optional<Words> words, Ref<IWidgetBinder> binder)
        : _view(std::move(view)), _info(std::move(info)), _words(std::move(words)), _binder(std::move(binder)) {}

    void Initialize() override {
        // The id comes from the WidgetInfo that Install() registers, the words from the arguments
        // of the bind.
        calls.push_back(_info->WidgetId + " " + (_words ? _words->Text : "silent"));
        // Ends after one level, as the inner note gets "inner" and binds nothing.
        if (_words && _words->Text == "outer") {
            _binder->ForgetBind("note", _view.get(), Words{"inner"});
        }
    }
    void Dispose() override { calls.push_back("no " + (_words ? _words->Text : "silent")); }

private:
    Ref<NoteView> _view;
    Ref<WidgetInfo> _info;
    // Null when the note was bound without arguments.
    Ref<Words> _words;
    Ref<IWidgetBinder> _binder;
};

class NoteInstaller final : public WidgetInstaller {
public:
    std::string GetWidgetId() const override { return "note"; }

private:
    void Build(ContainerBuilder& builder) const override {
        builder.Register<NoteController>(Lifetime::Singleton).As<IInitializable>();
    }
};

class HintInstaller final : public WidgetInstaller {
public:
    std::string GetWidgetId() const override { return "hint"; }

private:
    // Nothing to build: the test needs only the id.
    void Build(ContainerBuilder&) const override {}
};

// Plays for a second unless it fails.
class TestItem : public Component, public IOverlayItem {
public:
    bool Fails = false;
    Task<> AnimateAsync(CancellationToken token) override {
        co_await Delay(Fails ? 0.1 : 1, token);
        if (Fails) {
            throw InvalidOperationError("no picture");
        }
    }
};

}  // namespace

class WidgetTests : public testing::Test {
protected:
    // The body runs after `_tree` is built, so calls made while building it are dropped, too.
    WidgetTests() { calls.clear(); }

    std::vector<std::string> Paths() {
        std::vector<std::string> paths;
        // Takes itself as a parameter, because a lambda can't name itself. A parent comes before
        // its children, and siblings keep their order.
        auto collect = [&](auto& self, const ScopeNode& node) -> void {
            paths.push_back(node.Path());
            for (const auto& child : node.Children()) {
                self(self, *child);
            }
        };
        collect(collect, *_tree.Resolve<IScopeTree>()->Root());
        return paths;
    }

    TestScene _tree{[](ContainerBuilder& builder) {
        builder.Install<PresentationInstaller>();
        RegisterWidget<NoteInstaller>(builder);
    }};
};

TEST_F(WidgetTests, AViewGetsAScopeThatLivesWithItsBinder) {
    auto view = SceneObject::Create("Note")->Add<NoteView>();
    auto binder = _tree.Resolve<WidgetBinder>();
    // Without arguments, so its controller notes "silent". This scope belongs to the test, not to
    // the binder.
    auto alone = binder->Bind("note", view);
    binder->ForgetBind("note", view, Words{"outer"});
    // "inner" comes last, as the outer note binds it from its own Initialize().
    EXPECT_THAT(calls, ElementsAre("note silent", "note outer", "note inner"));
    // The overlay and the spotlight come from the presentation services. The inner note lies below
    // the outer one, because that one used the binder of its own scope.
    EXPECT_THAT(Paths(), ElementsAre("root", "root / overlay_root", "root / spotlight_root", "root / note",
                                     "root / note", "root / note / note"));
    // The last child of the root is the outer note, the latest scope bound there.
    auto tags = _tree.Resolve<IScopeTree>()->Root()->Children().back()->AdditionalTags();
    EXPECT_EQ(tags[0].Name, R"(arg: {"Text":"outer"})");

    EXPECT_THROW(binder->Bind("notes", view), ArgumentError);
    calls.clear();
    alone->Dispose();
    EXPECT_THAT(calls, ElementsAre("no silent"));
    binder->Dispose();
    // The first entry is still that of `alone`. The binder ends the outer note, and the inner one
    // goes with it.
    EXPECT_THAT(calls, ElementsAre("no silent", "no outer", "no inner"));
    // The overlay and the spotlight were bound by the same binder, so they are gone as well.
    EXPECT_THAT(Paths(), ElementsAre("root"));
}

TEST_F(WidgetTests, AnIdIsFreeAgainWhenItsScopeHasGone) {
    auto makeScope = [&] {
        return _tree.Scope->CreateScope([](auto& builder) { RegisterWidget<HintInstaller>(builder); });
    };
    auto scope = makeScope();
    // The first scope still holds "hint", so building a second one throws.
    EXPECT_THROW(makeScope(), InvalidOperationError);
    scope->Dispose();
    // Passes only if disposing the first scope gave the id back.
    makeScope()->Dispose();
}

TEST_F(WidgetTests, ItemsShowOnTheOverlayUntilTheyHavePlayed) {
    const Annalo::CapturedLog log;
    auto overlay = _tree.Resolve<IOverlaySystem>();
    std::vector<Handle<TestItem>> items;
    auto make = [&](bool fails) {
        // `fails` is copied, as the factory outlives the call of make(); `items` lives as long as
        // the test.
        return [&items, fails](SceneObject& parent) {
            items.push_back(SceneObject::Create("Item", &parent)->Add<TestItem>());
            items.back()->Fails = fails;
            return items.back();
        };
    };
    // Throws before there is an item, so `items` gets only the two that follow.
    overlay->ShowOverlayItem([](SceneObject&) -> Handle<IOverlayItem> { throw IoError("no template"); }, {});
    overlay->ShowOverlayItem(make(true), {540, 960});
    overlay->ShowOverlayItem(make(false), {640, 1060});
    ASSERT_EQ(items.size(), 2u);
    // 100 is 640 - 540 here, and 1060 - 960 for Y: the position counts from (540, 960).
    EXPECT_NEAR(items[1]->OwnTransform().AnchoredPosition().X, 100, 0.1f);
    EXPECT_NEAR(items[1]->OwnTransform().AnchoredPosition().Y, 100, 0.1f);
    // The failing item ends after 0.1 seconds, the other plays for 1, so at 0.5 just one is left.
    _tree.Game.Step(0.5);
    EXPECT_FALSE(items[0]);
    EXPECT_TRUE(items[1]);
    EXPECT_THAT(
        log.Lines(),
        ElementsAre("ERROR|OverlaySystemWidgetController|no template --> IOException : no template",
                    "ERROR|OverlaySystemWidgetController|no picture --> InvalidOperationException : no picture"));
    // 1.1 seconds in all, past the second that the item plays.
    _tree.Game.Step(0.6);
    EXPECT_FALSE(items[1]);

    overlay->ShowOverlayItem(make(false), {});
    _tree.Resolve<WidgetBinder>()->Dispose();
    // One frame is far less than the item's second, so only the end of the scope can have removed
    // it.
    _tree.Game.StepFrame();
    EXPECT_FALSE(items[2]) << "its scope has ended";
}

}  // namespace Kavo::Core
