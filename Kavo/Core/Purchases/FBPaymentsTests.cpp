/*
 * Calls the payment component's functions by name, as the page does, and checks what listeners
 * hear and what the console gets.
 */
#include <gmock/gmock.h>

#include "Engine/Console.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Purchases/FBPaymentsWebGLToEngineBridge.h"

namespace Kavo::Core {

TEST(FBPaymentsTests, ThePageCallsByNameAndItsDataIsNotLogged) {
    const TestGame game;
    std::vector<std::string> log;
    std::vector<std::string> heard;
    const auto written =
        Console::Written().Subscribe([&](const auto& text, const auto&, const auto&) { log.push_back(text); });
    const auto bridge = SceneObject::Create("Payments")->Add<FBPaymentsWebGLToEngineBridge>();
    // Functions without parameters are called with the null default.
    const auto call = [&](const char* method, const JsonValue& argument = nullptr) {
        Described::Of<FBPaymentsWebGLToEngineBridge>().FindMethod(method)->Call(bridge.Get(), argument);
    };
    // Nobody listens yet, so this shows up in the log but not in `heard`.
    call("OnPurchaseFailed", "secret");
    const auto initialized = bridge->onInit.Subscribe(
        [&](FBInitStatus status) { heard.push_back(std::to_string(static_cast<int>(status))); });
    const auto bought = bridge->onPurchaseStatus.Subscribe([&](const std::string& json) { heard.push_back(json); });
    call("OnInitFailedTimeout");
    call("OnPurchaseStatus", "{}");
    // "2" is FBInitStatus::Timeout, counted from Connected as 0.
    EXPECT_THAT(heard, testing::ElementsAre("2", "{}"));
    // Names only: neither "secret" nor "{}" was written.
    EXPECT_THAT(log, testing::ElementsAre("OnPurchaseFailed", "OnInitFailedTimeout", "OnPurchaseStatus"));
}

}  // namespace Kavo::Core
