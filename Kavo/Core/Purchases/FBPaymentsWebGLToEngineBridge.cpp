/*
 * Turns the page's calls into typed events for the game. Each function stands for one outcome:
 * those about the start and the login raise a fixed status, and the two about purchases pass on
 * the page's text. All go through Notify, which logs and then raises.
 */
#include "Kavo/Core/Purchases/FBPaymentsWebGLToEngineBridge.h"

#include "Engine/Console.h"

namespace Kavo::Core {

COMPONENT(FBPaymentsWebGLToEngineBridge);

// Logs only the method's name, because the data is about the player's money.
template <class T>
static void Notify(const char* method, const Event<T>& event, const T& value) {
    // Before the event, so the name is written even if nobody listens or a listener throws.
    Console::Info(method);
    event.Raise(value);
}

void FBPaymentsWebGLToEngineBridge::OnInitConnected() {
    Notify("OnInitConnected", onInit, FBInitStatus::Connected);
}

void FBPaymentsWebGLToEngineBridge::OnInitFailedNotAuthorized() {
    Notify("OnInitFailedNotAuthorized", onInit, FBInitStatus::NotAuthorized);
}

void FBPaymentsWebGLToEngineBridge::OnInitFailedTimeout() {
    Notify("OnInitFailedTimeout", onInit, FBInitStatus::Timeout);
}

void FBPaymentsWebGLToEngineBridge::OnInitFailedIsNotLogged() {
    // NotLogged is the status that listeners get; the call itself is logged like the others.
    Notify("OnInitFailedIsNotLogged", onInit, FBInitStatus::NotLogged);
}

void FBPaymentsWebGLToEngineBridge::OnLoginStatusConnected() {
    Notify("OnLoginStatusConnected", onLogin, FBLoginStatus::Connected);
}

void FBPaymentsWebGLToEngineBridge::OnLoginStatusNotAuthorized() {
    Notify("OnLoginStatusNotAuthorized", onLogin, FBLoginStatus::NotAuthorized);
}

void FBPaymentsWebGLToEngineBridge::OnLoginStatusUnknown() {
    Notify("OnLoginStatusUnknown", onLogin, FBLoginStatus::Unknown);
}

void FBPaymentsWebGLToEngineBridge::OnPurchaseStatus(const std::string& responseJsonData) {
    // The JSON goes on unparsed, so listeners must cope with malformed text.
    Notify("OnPurchaseStatus", onPurchaseStatus, responseJsonData);
}

void FBPaymentsWebGLToEngineBridge::OnPurchaseFailed(const std::string& responseJsonData) {
    Notify("OnPurchaseFailed", onPurchaseFailed, responseJsonData);
}

}  // namespace Kavo::Core
