/*
 * Tests scopes through controllers that own them: lifetime, place in the tree, events, failures
 * while building, and naming. Each test starts a TestTree and executes a RoomScopeController whose
 * argument is an installer, so the test itself decides what the scope holds. PathsBelow() then
 * shows which nodes stand in the tree.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Scopes/ScopeTags.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

struct Words {
    std::string Text;
};

// Copies the text it was given, which reveals the scope that its Words came from.
class Inner final : public ControllerWithResultBase<> {
public:
    explicit Inner(Ref<Words> words) : Text(words->Text) {}
    std::string Text;
};

// Its argument is what its scope installs.
class RoomScopeController final : public ScopedControllerWithResultBase<Installer> {
public:
    using ControllerBase::Execute;
    using ScopedControllerWithResultBase::Scope;

private:
    void Install(ContainerBuilder& builder) override { Args()(builder); }
};

// Fails while the services of a scope start, after the scope's installer has run.
class Failing final : public Object, public IInitializable {
public:
    void Initialize() override { throw InvalidOperationError("no start"); }
};

// Disposes the root controller from within the start of a scope that is still being built below
// it.
class EndingAll final : public Object, public IInitializable {
public:
    explicit EndingAll(Ref<TestTree::RootController> root) : _root(std::move(root)) {}
    void Initialize() override { _root->Dispose(); }

private:
    Ref<TestTree::RootController> _root;
};

// Lists the paths depth first, each node before its children; the node passed in is left out.
std::vector<std::string> PathsBelow(const ScopeNode& node) {
    std::vector<std::string> paths;
    for (const auto& child : node.Children()) {
        paths.push_back(child->Path());
        std::ranges::copy(PathsBelow(*child), std::back_inserter(paths));
    }
    return paths;
}

}  // namespace

// Covers a whole life: two nested scopes are made, services are resolved at each level, and the
// inner scope is disposed while the outer one stays.
TEST(ScopeTests, AScopedControllerLivesWithItsScopeAndItsPlaceInTheTree) {
    TestTree tree([](ContainerBuilder& builder) { builder.RegisterInstance(Words{"outside"}); });
    auto scopes = tree.Resolve<IScopeTree>();
    std::vector<std::string> events;
    auto registered = scopes->ScopeRegistered().Subscribe([&](auto& node) { events.push_back("+" + node->Name()); });
    auto removed = scopes->ScopeRemoved().Subscribe([&](auto& node) { events.push_back("-" + node->Name()); });

    auto room = tree.Root->Execute<RoomScopeController>(
        [](ContainerBuilder& builder) { builder.RegisterInstance(Words{"inside"}); });
    auto named = room->Execute<RoomScopeController>([](ContainerBuilder& builder) {
        // Both calls set the main tag; the later one wins, so the path below ends in "named".
        RegisterMainScopeTag(builder, "first");
        RegisterMainScopeTag(builder, "named");
        // As JSON the text has 102 characters, 100 and two quotes. The tag keeps the first 80,
        // which are the opening quote and 79 times x, and then the ellipsis.
        RegisterScopeArgumentTag(builder, "arg", Json::Write(std::string(100, 'x')));
    });

    // The root finds its own Words and the room finds those that hide them. The named scope
    // installs none and so gets the room's.
    EXPECT_EQ(tree.Root->Execute<Inner>()->Text, "outside");
    EXPECT_EQ(room->Execute<Inner>()->Text, "inside");
    EXPECT_EQ(named->Execute<Inner>()->Text, "inside");
    EXPECT_THAT(PathsBelow(*scopes->Root()), ElementsAre("root / room", "root / room / named"));
    EXPECT_EQ(named->Scope()->Resolve<ScopeNode>()->AdditionalTags()[0].Name, "arg: \"" + std::string(79, 'x') + "…");
    EXPECT_GT(named->Scope()->Resolve<ScopeNode>()->Id(), room->Scope()->Resolve<ScopeNode>()->Id());

    named->Dispose();
    // The name "room" comes from the controller's type, as no tag was given. There is no "-room",
    // because disposing the inner scope leaves its parent alone.
    EXPECT_THAT(events, ElementsAre("+room", "+named", "-named"));
    EXPECT_THAT(PathsBelow(*scopes->Root()), ElementsAre("root / room"));
}

// A build can fail in the installer itself or later, in a callback that runs on the built scope.
// Either way the error reaches the caller, the node is taken out of the tree, and neither event is
// raised.
TEST(ScopeTests, AScopeThatCannotBeBuiltLeavesNothing) {
    TestTree tree;
    auto scopes = tree.Resolve<IScopeTree>();
    int raised = 0;
    auto registered = scopes->ScopeRegistered().Subscribe([&](auto&) { raised++; });
    auto removed = scopes->ScopeRemoved().Subscribe([&](auto&) { raised++; });
    EXPECT_THROW(tree.Root->Execute<RoomScopeController>([](ContainerBuilder&) { throw IoError("no disk"); }), IoError);
    EXPECT_THROW(tree.Root->Execute<RoomScopeController>([](ContainerBuilder& builder) {
        builder.Register<Words>(Lifetime::Singleton);
        // Nothing provides an IClock here, so this fails after the installer has returned.
        builder.OnBuilt([](Resolver& scope) { scope.Resolve<IClock>(); });
    }),
                 ResolveError);
    EXPECT_TRUE(scopes->Root()->Children().empty());
    EXPECT_EQ(raised, 0);
}

// The controller can't be handed out once its root has ended, so Execute() reports a cancellation,
// and no node may stay behind.
TEST(ScopeTests, AScopeMayEndItsTreeWhileItIsBuilt) {
    TestTree tree;
    EXPECT_THROW(tree.Root->Execute<RoomScopeController>([&](ContainerBuilder& builder) {
        // Lets the container pass the root to EndingAll's constructor.
        builder.RegisterInstance(tree.Root);
        builder.Register<EndingAll>(Lifetime::Singleton).As<IInitializable>();
    }),
                 OperationCanceled);
    EXPECT_TRUE(tree.Resolve<IScopeTree>()->Root()->Children().empty());
}

// Contrasts two failures: a service that fails to start is logged and Execute() still returns,
// while a controller that can't be made is logged and the error is thrown as well.
TEST(ScopeTests, FailuresAreTold) {
    Annalo::CapturedLog log;
    TestTree tree;
    tree.Root->Execute<RoomScopeController>(
        [](ContainerBuilder& builder) { builder.Register<Failing>(Lifetime::Singleton).As<IInitializable>(); });
    // The root of this tree has no Words, which Inner's constructor needs.
    EXPECT_THROW(tree.Root->Execute<Inner>(), ResolveError);
    EXPECT_THAT(log.Lines(),
                ElementsAre("ERROR|Core|Error in entrypoint --> InvalidOperationException : no start",
                            testing::StartsWith("ERROR|ErrorHandler|Failed to instantiate controller Inner --> ")));
}

TEST(ScopeTests, ScopesAreNamedAfterTheirControllers) {
    // "LobbyView" has none of the endings and is kept whole. "ScopeController" is an ending in
    // full, so nothing remains, whereas the bare "Controller" is spared.
    for (auto [type, name] :
         std::initializer_list<std::pair<std::string, std::string>>{{"AppScopeController", "app"},
                                                                    {"MomentumPopupScopedController", "momentum_popup"},
                                                                    {"RateUsPopupController", "rate_us_popup"},
                                                                    {"XToGoCardController", "x_to_go_card"},
                                                                    {"LobbyView", "lobby_view"},
                                                                    {"ScopeController", ""},
                                                                    {"Controller", "controller"}}) {
        EXPECT_EQ(NameFromControllerType(type), name);
    }
}

}  // namespace Kavo::Core
