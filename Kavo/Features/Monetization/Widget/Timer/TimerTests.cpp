/*
 * The timer is tested against a started game with a simulated server, and its time is moved on by
 * hand. Begin() announces a sale, starts the features and attaches a real controller to the
 * default view. The tests then compare the label's text or colour and count in _ends how often the
 * controller reported the end.
 */
#include <gtest/gtest.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Core/Utility/DigitWidth.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerController.h"

namespace Kavo::Features::Monetization {

namespace {

// Described for Boost so that the "Percent" in the server's JSON can be read into it.
struct SaleData {
    int Percent = 0;
};
BOOST_DESCRIBE_STRUCT(SaleData, (), (Percent))

class SaleConfiguration final : public FeatureConfiguration<SaleData> {
public:
    std::string Key() const override { return "sale"; }
};

class SaleState final : public FeatureRetirementState<> {
public:
    std::string Key() const override { return "sale"; }
};

}  // namespace

class TimerTests : public testing::Test {
protected:
    // Starts the game with an event that ends after so many seconds, or never.
    void Begin(std::optional<std::int64_t> endsIn, std::int64_t beginsIn = -60) {
        const auto now = ServerTime::UnixSeconds();
        // The server's answer is set before Start(). Without `endsIn` the end is left out of the
        // JSON altogether, which makes an event that never ends.
        _features.Server->Say("sale", R"({"eventId":"spring","configuration":{"Percent":20},"startTimeSec":)" +
                                          std::to_string(now + beginsIn) +
                                          (endsIn ? R"(,"endTimeSec":)" + std::to_string(now + *endsIn) : "") + "}");
        _features.Start();
        // The controller looks its event up in Initialize() and stays hidden if there is none, so
        // the game takes a step first.
        _features.Game.Step(0.1);
        _controller = Make<TimerController>(
            _features.Resolve<SaleConfiguration>(), "spring", _features.Resolve<ITimerService>(), [this] { _ends++; },
            _features.Resolve<SaleState>());
        _controller->SetView(_view);
        _controller->Initialize();
    }
    // Looks at the whole hierarchy, because SetVisible() may switch a group above the view.
    std::string Shown() const {
        return _view->Owner().IsActiveInHierarchy() ? _view->FindInChildren<Label>()->Text : "nothing";
    }
    // The label holds the text as WithEvenDigits() has changed it, so expected times go through
    // the same function.
    static std::string Time(std::string_view text) { return WithEvenDigits(text, TimerView::MonospaceDigitWidthEm); }

    TestFeatures _features{[](ContainerBuilder& builder) {
        builder.Register<SaleConfiguration>(Lifetime::Singleton).As<SaleConfiguration, IFeatureConfiguration>();
        builder.Register<SaleState>(Lifetime::Singleton).As<SaleState, IFeatureState>();
    }};
    // Members are destroyed in reverse order, so the controller goes before the view and the
    // features that it uses.
    Handle<TimerView> _view = Instantiate(Assets::Load<Template<TimerView>>("Defaults/TimerView"), nullptr);
    Ref<TimerController> _controller;
    int _ends = 0;
};

TEST_F(TimerTests, CountsTheEventDownToItsEnd) {
    // 3661 seconds are 1 hour, 1 minute and 1 second; 61 seconds later exactly an hour is left.
    // The last step goes 2 seconds past the end.
    Begin(3661);
    EXPECT_EQ(Shown(), Time("1:01:01"));
    _features.Game.Step(61);
    EXPECT_EQ(Shown(), Time("1:00:00"));
    EXPECT_EQ(_ends, 0);
    _features.Game.Step(3602);
    EXPECT_EQ(Shown(), Time("00:00"));
    EXPECT_EQ(_ends, 1);
}

TEST_F(TimerTests, StandsStillOnceThePlayerHasFinishedTheEvent) {
    // 90061 seconds are 1 day, 1 hour, 1 minute and 1 second, of which only the two largest units
    // are shown.
    Begin(90061);
    EXPECT_EQ(Shown(), Time("1d 1h"));
    // No step follows: the change itself must set the text to zero. The later step of 2 seconds
    // would show a tick if the timer were still bound.
    _features.Resolve<SaleState>()->AddRetired("spring");
    EXPECT_EQ(Shown(), Time("00:00"));
    _features.Game.Step(2);
    EXPECT_EQ(Shown(), Time("00:00"));
    EXPECT_EQ(_ends, 0);
}

TEST_F(TimerTests, IsNotSeenWithoutAnEndOrBeforeTheBeginning) {
    Begin({});
    EXPECT_EQ(Shown(), "nothing");
    // Has an end in 2 hours but begins only in 1 hour, so it is the beginning that hides it.
    Begin(7200, 3600);
    EXPECT_EQ(Shown(), "nothing");
}

TEST_F(TimerTests, PulsesWhileItIsUrgentAndSeen) {
    const auto label = _view->FindInChildren<Label>();
    const auto calm = label->Colour;
    const Colour red{1, 0, 0, 1};
    _view->SetUrgent(true);
    // Half a second is the length of one fade, so the colour is fully red just then.
    _features.Game.Step(0.5);
    EXPECT_EQ(label->Colour, red);
    _view->SetVisible(false);
    EXPECT_EQ(label->Colour, calm);
    // SetUrgent() isn't called again: the view remembers the urgency while hidden and resumes the
    // pulse when enabled.
    _view->SetVisible(true);
    _features.Game.Step(0.5);
    EXPECT_EQ(label->Colour, red);
    _view->SetUrgent(false);
    _features.Game.Step(0.2);
    EXPECT_EQ(label->Colour, calm);
}

}  // namespace Kavo::Features::Monetization
