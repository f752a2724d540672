/*
 * Checks how the lobby switches pages when requests overlap, go home and back, fail to load or
 * come without a lobby. The fixture runs a real PagesRootController in a test tree and gives it a
 * fader that only notes its calls and waits. Requests enter through the resolved IShowPageCommand,
 * and the tests step the game clock to let the switches run. The outcome is read from three
 * records: Shown for the pages, Calls for the fader and _selected for the notifier.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::Lobby {

using testing::ElementsAre;

namespace {

class Fader final : public Component, public IPageTransitionFader {
public:
    Task<> CoverAsync(CancellationToken token) override { return Note("cover", std::move(token)); }
    Task<> RevealAsync(CancellationToken token) override { return Note("reveal", std::move(token)); }
    std::vector<std::string> Calls;

private:
    Task<> Note(std::string call, CancellationToken token) {
        Calls.push_back(std::move(call));
        // The 0.1 seconds leave a test room to ask for another page while the cover is still
        // running.
        return Delay(0.1, std::move(token));
    }
    BOOST_DESCRIBE_CLASS(Fader, (Component), (), (), ())
};

// Records which test pages are shown ("+1") and hidden ("-1").
std::vector<std::string> Shown;
template <int Number>
class TestPage final : public PageControllerBase {
    std::string ViewAssetKey() const override { return "Pages/" + std::to_string(Number); }
    void OnActivate() override {
        PageControllerBase::OnActivate();
        Shown.push_back("+" + std::to_string(Number));
    }
    void OnDeactivate() override {
        PageControllerBase::OnDeactivate();
        Shown.push_back("-" + std::to_string(Number));
    }
};

}  // namespace

class PageNavigatorTests : public testing::Test {
protected:
    PageNavigatorTests() {
        // Shown is a global that outlives each fixture, so the entries of an earlier test have to
        // go.
        Shown.clear();
        for (const auto* key : {"Pages/1", "Pages/2"}) {
            Assets::Add(key, R"({ "Image": {} })");
        }
        _selecting = _notifier->SelectedPageChanged().Subscribe([this](TypeId type) { _selected.push_back(type); });
        _popups.Game.Step(0.1);
    }

    // The members depend on the order of their declaration: _popups supplies what the next ones
    // resolve, and _root needs _container and _fader. They are all set up before the constructor's
    // body runs, so the controller is executed before the assets are added.
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<ShowPageCommand>(Lifetime::Singleton).As<IShowPageCommand, ShowPageCommand>();
        builder.Register<LobbyPageSelectionNotifier>(Lifetime::Singleton)
            .As<ILobbyPageSelectionNotifier, LobbyPageSelectionNotifier>();
        builder.Register<LobbyGate>(Lifetime::Singleton).As<ILobbyGate>();
    }};
    const Ref<IShowPageCommand> _pages = _popups.Resolve<IShowPageCommand>();
    const Ref<ILobbyPageSelectionNotifier> _notifier = _popups.Resolve<ILobbyPageSelectionNotifier>();
    const Handle<SceneObject> _container = SceneObject::Create("Pages");
    const Handle<Fader> _fader = _container->Add<Fader>();
    std::vector<TypeId> _selected;
    // Declared after _selected and so destroyed before it: the callback cannot write to a vector
    // that is gone.
    Subscription _selecting;
    const Ref<PagesRootController> _root = _popups.Root->Execute<PagesRootController>(
        {_container->Add<RectTransform>(), Handle<IPageTransitionFader>(_fader)});
};

TEST_F(PageNavigatorTests, TheNewestRequestWins) {
    const auto first = _pages->ShowAsync<TestPage<1>>();
    const auto second = _pages->ShowAsync<TestPage<2>>();
    _popups.Game.Step(1);
    EXPECT_EQ(first.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(second.Status(), TaskStatus::Completed);
    // The first request was replaced before the clock moved, so page 1 never appeared.
    EXPECT_THAT(Shown, ElementsAre("+2"));

    // While a switch runs, the cover stays for the next one.
    const auto third = _pages->ShowAsync<TestPage<1>>();
    _popups.Game.Step(0.05);
    // Comes 0.05 seconds into the third switch, halfway through the 0.1 seconds of its cover.
    const auto fourth = _pages->ShowAsync<TestPage<2>>();
    _popups.Game.Step(1);
    EXPECT_EQ(third.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(fourth.Status(), TaskStatus::Completed);
    EXPECT_THAT(_fader->Calls, ElementsAre("cover", "reveal", "cover", "reveal"));
    EXPECT_EQ(Shown.back(), "+2");
}

TEST_F(PageNavigatorTests, WhoGoesHomeComesBackToTheSamePage) {
    Forget(_pages->ShowAsync<TestPage<1>>());
    _popups.Game.Step(1);
    const auto home = _pages->GoHomeAsync();
    _popups.Game.Step(1);
    EXPECT_THAT(Shown, ElementsAre("+1", "-1"));
    Forget(_pages->GoBackAsync(Outcome<PageOrigin>(home.State()).Value()));
    _popups.Game.Step(1);
    EXPECT_THAT(Shown, ElementsAre("+1", "-1", "+1"));
    EXPECT_THAT(_selected, ElementsAre(TypeIdOf<TestPage<1>>, TypeIdOf<HomePage>, TypeIdOf<TestPage<1>>));

    // An empty origin means that the player was at home, so he stays there.
    Forget(_pages->GoBackAsync({}));
    // The notifier is raised inside the call, not in a later step, so the count can be checked at
    // once.
    EXPECT_THAT(_selected, testing::SizeIs(3));
}

TEST_F(PageNavigatorTests, APageThatCannotLoadLeavesWhatIsShownAndIsTriedAnew) {
    const Annalo::CapturedLog log;
    Assets::Add("Pages/2", "{ broken");
    Forget(_pages->ShowAsync<TestPage<1>>());
    _popups.Game.Step(1);
    const auto broken = _pages->ShowAsync<TestPage<2>>();
    _popups.Game.Step(1);
    EXPECT_EQ(broken.Status(), TaskStatus::Completed);
    // There is no "-1": page 1 is not hidden before its successor has loaded.
    EXPECT_THAT(Shown, ElementsAre("+1"));

    Assets::Add("Pages/2", R"({ "Image": {} })");
    Forget(_pages->ShowAsync<TestPage<2>>());
    _popups.Game.Step(1);
    EXPECT_THAT(Shown, ElementsAre("+1", "-1", "+2"));
}

TEST_F(PageNavigatorTests, WithoutALobbyThereAreNoPages) {
    _popups.Root->Dispose();
    // _root still holds the controller, so the command's weak reference has not expired. The call
    // throws because StopUsing cleared that reference during Dispose, and it throws directly, not
    // through the task.
    EXPECT_THROW((void)_pages->GoHomeAsync(), InvalidOperationError);
}

}  // namespace Kavo::Features::Lobby
