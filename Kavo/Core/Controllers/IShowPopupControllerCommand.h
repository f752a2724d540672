#pragma once

#include "Kavo/Core/Presentation/PresentationKey.h"
#include "Kavo/Core/Presentation/ShowingBehaviour.h"

namespace Kavo::Core {

// A request for a popup, as the popup host gets it: without the types of the controller.
struct PopupRequest {
    const ControllerType& Type;
    Ref<void> Argument;
    PresentationKey Key;
    ShowingBehaviour Behaviour;
};

// How every module shows a popup: it names the controller, and gets its result once the popup is closed.
//
//     bool leaves = co_await _showPopup->ShowAsync<ExitRoundPopupController>(token, ShowingBehaviour::Child());
//     co_await _showPopup->ShowAsync<RulesPopupController>({.Definition = "Momentum/Rules"}, token);
//
// A popup that is shown already comes to the front, and both callers get its result; arguments are compared by value.
class IShowPopupControllerCommand {
public:
    virtual ~IShowPopupControllerCommand() = default;
    virtual bool HasActivePopup() const = 0;

    template <class T>
        requires std::is_void_v<typename T::Argument>
    Task<typename T::Result> ShowAsync(CancellationToken token = {}, ShowingBehaviour behaviour = {}) {
        return FromAny<typename T::Result>(ShowRequestAsync(
            {ControllerTypeOf<T>, nullptr, PresentationKey(TypeIdOf<T>), behaviour}, std::move(token)));
    }
    template <class T>
    Task<typename T::Result> ShowAsync(typename T::Argument argument, CancellationToken token = {},
                                       ShowingBehaviour behaviour = {}) {
        auto shared = std::make_shared<typename T::Argument>(std::move(argument));
        return FromAny<typename T::Result>(ShowRequestAsync(
            {ControllerTypeOf<T>, shared, PresentationKey(TypeIdOf<T>, shared), behaviour}, std::move(token)));
    }
    virtual Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken token) = 0;
};

// Hands every request to the popup host, so that modules can hold this command before the host runs. Without a host, a
// request throws at once.
class ShowPopupControllerCommand final : public Object, public IShowPopupControllerCommand {
public:
    void StartUsing(IShowPopupControllerCommand* executor) { _executor = executor; }
    void StopUsing(const IShowPopupControllerCommand* executor);

    bool HasActivePopup() const override { return Executor().HasActivePopup(); }
    Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken token) override {
        return Executor().ShowRequestAsync(std::move(request), std::move(token));
    }

private:
    IShowPopupControllerCommand& Executor() const;

    IShowPopupControllerCommand* _executor = nullptr;
};

}  // namespace Kavo::Core
