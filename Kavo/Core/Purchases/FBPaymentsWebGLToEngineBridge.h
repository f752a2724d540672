#pragma once

#include "Engine/Scene/Component.h"

namespace Kavo::Core {

enum class FBInitStatus : std::int32_t { Connected, NotAuthorized, Timeout, NotLogged, Unknown };
enum class FBLoginStatus : std::int32_t { Connected, NotAuthorized, Unknown };

// Where the game runs in a web page, Facebook's payments in that page call this component's functions by their names.
class FBPaymentsWebGLToEngineBridge : public Component {
public:
    Event<FBInitStatus> onInit;
    Event<FBLoginStatus> onLogin;
    // Both events bring the page's JSON.
    Event<std::string> onPurchaseStatus;
    Event<std::string> onPurchaseFailed;

    void OnInitConnected();
    void OnInitFailedNotAuthorized();
    void OnInitFailedTimeout();
    void OnInitFailedIsNotLogged();
    void OnLoginStatusConnected();
    void OnLoginStatusNotAuthorized();
    void OnLoginStatusUnknown();
    void OnPurchaseStatus(const std::string& responseJsonData);
    void OnPurchaseFailed(const std::string& responseJsonData);

private:
    BOOST_DESCRIBE_CLASS(FBPaymentsWebGLToEngineBridge, (Component),
                         (OnInitConnected, OnInitFailedNotAuthorized, OnInitFailedTimeout, OnInitFailedIsNotLogged,
                          OnLoginStatusConnected, OnLoginStatusNotAuthorized, OnLoginStatusUnknown, OnPurchaseStatus,
                          OnPurchaseFailed),
                         (), ())
};

}  // namespace Kavo::Core
