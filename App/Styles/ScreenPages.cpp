/*
 * Answers the buttons of the pages that show transitions, popups, the spotlight, an overlay coin
 * and the construction of a screen. One controller serves them all, so the button names form one
 * vocabulary: first the values of TransitionType, then the fixed names in AnswerAsync. Each answer
 * runs as a task under the page's token, and most steps in it wait for the one before. RisingCoin
 * is the item that the overlay system animates for the "Coin" button.
 */
#include "App/Styles/ScreenPages.h"

#include "App/Styles/PageController.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/Screen.h"

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/PointingFinger/IPointingFinger.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/OverlaySystem/OverlaySystem.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Features/UI/DeletedAccountPopupController.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace App {

using namespace Kavo::Features::UI;

COMPONENT(ScreenPage);

// A coin that flies up from where it was shown.
class RisingCoin : public Component, public IOverlayItem {
public:
    Task<> AnimateAsync(CancellationToken token) override {
        // The goal is counted from where the coin is at the call, so it has to be placed before:
        // from (100, 50) it rises to (100, 750) in 0.8 s.
        auto top = OwnTransform().AnchoredPosition() + Vector2(0, 700);
        co_await Tween::AnchoredMove(this, top, 0.8).Done(std::move(token));
    }

private:
    BOOST_DESCRIBE_CLASS(RisingCoin, (Component), (), (), ())
};
COMPONENT(RisingCoin);

namespace {

class ScreenPageController final : public PageController<ScreenPage> {
public:
    ScreenPageController(Ref<IAnimationMediator> animations, Ref<IShowPopupControllerCommand> showPopup,
                         Ref<ISpotlightManager> spotlight, Ref<IPointingFinger> finger, Ref<IOverlaySystem> overlay)
        : _animations(std::move(animations)),
          _showPopup(std::move(showPopup)),
          _spotlight(std::move(spotlight)),
          _finger(std::move(finger)),
          _overlay(std::move(overlay)) {}

private:
    Task<> AnswerAsync(std::string name, CancellationToken token) override {
        // Transitions need no branch of their own, as their buttons are named like the enum's
        // values. This test comes first, so such a value can't also be the name of another answer.
        if (auto transition = Enums::Parse<TransitionType>(name)) {
            co_await _animations->AnimateAsync(TransitionShowAnimation{*transition, Core::Screen::Lobby}, token);
            // Leaves the transition in place for a moment before it is taken away again.
            co_await Delay(0.3, token);
            co_await _animations->AnimateAsync(TransitionHideAnimation{}, token);
        } else if (name == "Error") {
            co_await _showPopup->ShowAsync<GenericErrorPopupController>(
                {.Title = {"Common", "common.error"},
                 .Message = {"Common", "common.something-went-wrong"},
                 .ActionLabel = {"Common", "common.ok"}},
                token);
        } else if (name == "Disconnected") {
            co_await _showPopup->ShowAsync<DisconnectPopupController>(token);
        } else if (name == "Deleted") {
            // The player can't close this popup, so it is closed after 3 s.
            CancellationSource limit(token);
            // The source is made from the page's token, so the popup's wait ends when the page
            // goes or after 3 s, whichever comes first.
            limit.CancelAfter(Seconds(3), Time::Scaled);
            co_await _showPopup->ShowAsync<DeletedAccountPopupController>(limit.Token());
        } else if (name == "Light" || name == "Lift") {
            Handle<Component> parrot = &View()->Owner().Find("Parrot")->OwnTransform();
            // "Light" and "Lift" differ only in this flag: with "Lift" the parrot also moves to
            // the spotlight's layer and interaction is limited to it.
            bool isLifted = name == "Lift";
            co_await _spotlight->ShowAsync({.Targets = {parrot},
                                            .IsUiMovedToSpotlightLayer = isLifted,
                                            .IsInteractionLimitedToSpotlight = isLifted},
                                           token);
            // The finger comes once the spotlight is there, and both stay for 2 s.
            co_await _finger->ShowAsync(parrot, token);
            co_await Delay(2, token);
            // Both are hidden at the same time, and the answer ends when the slower one is done.
            co_await WhenAll(_finger->HideAsync(token), _spotlight->HideAsync(token));
        } else if (name == "Coin") {
            // Not awaited: the overlay system gets a function that makes the coin under the parent
            // it chooses, and the place to show it. That place is the tapped button itself, since
            // name is "Coin" here.
            _overlay->ShowOverlayItem(
                [](SceneObject& parent) {
                    return Instantiate(Assets::Load<Template<RisingCoin>>("Scenes/RisingCoin"), &parent);
                },
                Engine::Screen::Current().PointOf(*View()->Owner().Find(name)));
        } else if (name == "Build") {
            // "Build" and "Leave" need a ScreenConstructAnimator below the page, so only pages
            // that have one may use these names.
            co_await View()->FindInChildren<ScreenConstructAnimator>()->PlayConstructAsync(token);
        } else if (name == "Leave") {
            co_await View()->FindInChildren<ScreenConstructAnimator>()->PlayDeconstructAsync(token);
        }
    }

    Ref<IAnimationMediator> _animations;
    Ref<IShowPopupControllerCommand> _showPopup;
    Ref<ISpotlightManager> _spotlight;
    Ref<IPointingFinger> _finger;
    Ref<IOverlaySystem> _overlay;
};

}  // namespace

void ScreenPagesInstaller::Install(ContainerBuilder& builder) {
    RegisterViewController<ScreenPageController, ScreenPage>(builder);
}

}  // namespace App
