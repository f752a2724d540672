/*
 * Checks when a referral is sent, repeated or dropped, with a test server and a game clock that is
 * stepped by hand. Each Play resolves a new service, while the container with its stored values
 * lasts for the whole test, so a reference can pass from one run to the next. Told turns the
 * requests made since its last call into a short string to compare.
 */
#include <gmock/gmock.h>

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/Testing/TestApi.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/InviteFriends/Referral/ReferralConfirmService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Features::InviteFriends {

using testing::ElementsAre;
using testing::IsEmpty;

class ReferralConfirmTests : public testing::Test {
protected:
    // The lambda given to _features uses _api, a later member that itself needs the clock of
    // _features. Start is called here, once both exist.
    ReferralConfirmTests() { _features.Start(); }

    void Follow(const std::string& reference) {
        _features.Resolve<DeepLinkDispatcher>()->Receive(
            DeepLinkData::CreateFound("referral", {{"deep_link_sub1", reference}}, false));
    }
    // Runs the service as in one run of the app.
    void Play(const std::function<void()>& action = [] {}) {
        const auto service = _features.Resolve<ReferralConfirmService>();
        service->Initialize();
        _features.Game.Step(0.1);
        action();
        _features.Game.Step(0.1);
        service->Dispose();
    }
    // The references that the server was told.
    std::string Told() {
        std::string told;
        for (const auto& call : _api.TakeCalls()) {
            const std::string start = R"(POST /link-tracker/public/api/v1/links/confirm {"reference":")";
            // Cuts off the fixed start and the last two characters, a quote and a brace, so
            // {"reference":"ann"} becomes "ann ". Another kind of request is added whole and makes
            // the comparison fail.
            told += call.starts_with(start) ? call.substr(start.size(), call.size() - start.size() - 2) + " " : call;
        }
        return told;
    }

    TestFeatures _features{[this](ContainerBuilder& builder) {
        _api.Install(builder);
        builder.Install<DataProviderInstaller>();
        builder.Register<DeepLinkDispatcher>(Lifetime::Singleton).As<DeepLinkDispatcher, IDeepLinkService>();
        builder.Register<ReferralLinkClient>(Lifetime::Singleton).As<IReferralLinkClient>();
        builder.Register<ReferralConfirmService>(Lifetime::Transient);
    }};
    TestApi _api{_features.Game.Clock};
};

TEST_F(ReferralConfirmTests, TheServerLearnsOfALinkOnce) {
    const Annalo::CapturedLog log;
    // The link arrives before a service exists, so it has to wait in the dispatcher until a
    // handler registers.
    Follow("ann");
    _api.Server.Answer({});
    Play();
    EXPECT_EQ(Told(), "ann ");
    _api.Server.Answer({.Status = 404});
    Play([&] { Follow("bo"); });
    EXPECT_EQ(Told(), "bo ");
    Play();
    EXPECT_EQ(Told(), "") << "What it refuses is over.";

    // Other failures are tried again at the next start.
    for (int call = 0; call < 4; call++) {
        _api.Server.Answer({.Status = 503});
    }
    Play([&] {
        Follow("cy");
        // One attempt of the service leads to all four calls: it calls its client once, and the
        // repeats happen below it. The long step leaves time for them.
        _features.Game.Step(30);
    });
    EXPECT_EQ(Told(), "cy cy cy cy ");
    _api.Server.Answer({});
    Play();
    EXPECT_EQ(Told(), "cy ");
    Play();
    EXPECT_EQ(Told(), "");
}

TEST_F(ReferralConfirmTests, ALoginThatSucceedsAtLastIsEnough) {
    _features.Login->Fail(std::make_exception_ptr(IoError("no server")));
    Follow("ann");
    // While the login has failed nothing is sent, but the reference is kept. The later success
    // must lead to one request, not two.
    Play([&] {
        EXPECT_EQ(Told(), "");
        _api.Server.Answer({});
        _features.Login->Succeed("anna");
    });
    EXPECT_EQ(Told(), "ann ");
}

TEST_F(ReferralConfirmTests, ALaterLinkOutlivesAnEarlierOne) {
    // The answer is held back, so "ann" is still being sent when "bo" is stored. The confirm of
    // "ann" must not clear "bo", which the next run sends.
    const auto answer = _api.Server.AnswerLater();
    Play([&] {
        Follow("ann");
        _features.Game.Step(0.1);
        Follow("bo");
        answer->TryComplete({});
    });
    EXPECT_EQ(Told(), "ann ");
    _api.Server.Answer({});
    Play();
    EXPECT_EQ(Told(), "bo ");
}

}  // namespace Kavo::Features::InviteFriends
