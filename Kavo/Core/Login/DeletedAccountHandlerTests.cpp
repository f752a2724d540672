/*
 * Drives the handler through a fake login and counts the restarts. The steps build on each other:
 * the mark left by one decides what the next login or failure does.
 */
#include "Kavo/Core/Login/DeletedAccountHandler.h"

#include <gmock/gmock.h>

#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/UserService/API/UserServiceApiExceptions.h"

namespace Kavo::Core {

TEST(DeletedAccountHandlerTests, TheAppRestartsWhenAnAccountGoesAndWhenItComesBack) {
    struct Restarts final : IAppRestartCommand {
        void Execute() override { Count++; }
        int Count = 0;
    };
    const auto login = Make<TestLogin>();
    const auto restarts = std::make_shared<Restarts>();
    // The fake login serves as both the source of login events and the store of the mark.
    const auto handler = Make<DeletedAccountHandler>(login, login, restarts);
    handler->Start();
    const Annalo::CapturedLog log;
    // A failure for another reason, and a success without a mark, change nothing.
    login->Fail(std::make_exception_ptr(IoError("offline")));
    login->Succeed("anna");
    EXPECT_EQ(restarts->Count, 0);

    const auto deleted = std::make_exception_ptr(UserService::UserIsDeletedException("Login", {}, {}));
    // The same error arrives by both events. The first sets the mark, logs one warning and
    // restarts; the second finds the mark and does nothing.
    login->AuthorizationFailed().Raise(LoginStatus::Failure(deleted));
    login->Fail(deleted);
    EXPECT_EQ(restarts->Count, 1);
    EXPECT_TRUE(handler->IsAccountDeleted());
    EXPECT_EQ(log.Lines().size(), 1);

    login->Succeed("anna");
    // The first success has removed the mark, so this one causes no further restart: the count
    // goes from 1 to 2, not to 3.
    login->Succeed("anna");
    EXPECT_EQ(restarts->Count, 2);
    EXPECT_FALSE(handler->IsAccountDeleted());

    // A restarted app wouldn't know of the change, and would restart again.
    login->IsDiskFull = true;
    login->Fail(deleted);
    // The mark holds in memory even though it could not be stored.
    EXPECT_TRUE(handler->IsAccountDeleted());
    login->Succeed("anna");
    EXPECT_EQ(restarts->Count, 2);
}

}  // namespace Kavo::Core
