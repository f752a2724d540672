/*
 * Recognises the welcome round among a room's modules and registers the services that set it
 * apart: a timer that doesn't run out, an intro of its own and the film. Collect() fills the info
 * model, and IsActive() merely tells whether it is filled. LoadAtBootstrap() builds on the
 * registrations that LoadBingoRoundCommon() makes.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/BingoRoundFtueModule.h"

#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueCinematicService.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueIntroController.h"
#include "Kavo/Bingo/Modules/Core/Round/Ftue/WelcomeRoundAnalyticsService.h"
#include "Kavo/Bingo/Modules/Core/Round/Start/RoundStartFlowContext.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IRoundTimerService.h"

namespace Kavo::Bingo::Round {

namespace {

// The time of the welcome round is never over.
class RoundTimerFtueService final : public Object, public IRoundTimerService {
public:
    // Can be subscribed to like that of a real timer, but is never raised.
    Event<>& Expired() override { return _expired; }
    float OverdueSeconds() const override { return 0; }
    void Start(float, float) override {}
    void Stop() override {}

private:
    Event<> _expired;
};

}  // namespace

Room::CollectResult BingoRoundFtueInfoProvider::Collect(const Room::RoomModulesDataModel& modules,
                                                        Room::ModuleUpdateSource) {
    // Both the balls and the welcome tutorial are needed. An update that lacks either leaves the
    // earlier model in place, so the module stays active once it has been.
    if (modules.Balls && modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome)) {
        _infoModel = ToInfoModel(modules);
    }
    return {Id(), Type(), IsActive()};
}

void BingoRoundFtueModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadBingoRoundCommon(builder);
    builder.RegisterFactory<RoundStartFlowContext>([](Resolver&) { return Make<RoundStartFlowContext>(false, false); },
                                                   Lifetime::Scoped);
    // Users of IRoundTimerService need not know that they are in the welcome round.
    builder.Register<RoundTimerFtueService>(Lifetime::Scoped).As<IRoundTimerService>();
    builder.Register<Character::CharacterPresenter>(Lifetime::Transient);
    builder.Register<FtueGreeting>(Lifetime::Transient);
    // Registered under its base type, so that code asking for a RoundIntroController gets this
    // one.
    builder.Register<FtueIntroController>(Lifetime::Transient).As<RoundIntroController>();
    builder.Register<FtueCinematicService>(Lifetime::Scoped).As<IFtueCinematicService>();
    // Created at once, so that it hears of the cards.
    builder.Register<WelcomeRoundAnalyticsService>(Lifetime::Scoped).As<IWelcomeRoundAnalyticsService>();
    // A registration alone creates nothing. This resolves the service as soon as the scope is
    // built and ignores the result.
    builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<IWelcomeRoundAnalyticsService>(); });
}

}  // namespace Kavo::Bingo::Round
