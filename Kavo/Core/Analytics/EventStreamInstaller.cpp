/*
 * Registers the services that record events and builds the stream that carries them. The senders
 * pass events to one dispatcher, and the stream is wrapped in a decorator that can attach logs.
 * StreamUser copies the login state into atomics, which the stream reads through callbacks.
 * Without a server configuration a silent stream takes the place of the real one, so the other
 * services work unchanged.
 */
#include "Kavo/Core/Analytics/EventStreamInstaller.h"

#include "Engine/Host/Device.h"
#include "Kavo/Core/Analytics/AnalyticsContext.h"
#include "Kavo/Core/Analytics/AnalyticsSender.h"
#include "Kavo/Core/Analytics/EndSessionTracker.h"
#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/Analytics/UiAnalyticsTracker.h"
#include "Kavo/Core/ErrorReporting/EventStreamErrorReporter.h"
#include "Kavo/Core/ErrorReporting/QuibLogsAttacherDecorator.h"
#include "Kavo/Core/Network/IServerConfig.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/EventStream/TypedHalcyEventStream.h"
#include "Libraries/UserService/AuthorizedHttpServiceDecorator.h"

namespace Kavo::Core {

using namespace EventStream;

namespace {

// Tells the stream's threads who plays.
class StreamUser final : public Object {
public:
    StreamUser(Ref<ILoginStateProvider> login, Ref<IUserDataProvider> user)
        : _login(std::move(login)), _user(std::move(user)) {}

    // Subscribes before others do, so that the events that they send for a login have the new user.
    void Created() override {
        _stateChanged = _login->StateChanged().Subscribe(
            this, [](StreamUser* self, const LoginState&, const LoginState&) { self->Publish(); });
        // A login is published as well as a change of state, so the copy is fresh whichever of the
        // two is raised first.
        _loggedIn = _login->LoggedIn().Subscribe(this, [](StreamUser* self, const LoginStatus&) { self->Publish(); });
        // Id dereferences the pointer, which is null until the first Publish. This also covers a
        // user who is logged in already.
        Publish();
    }

    // load returns a reference of its own, so the string stays alive while it is copied, even if
    // Publish replaces it meanwhile.
    std::string Id() const { return *_id.load(); }
    bool IsLoggedIn() const { return _isLoggedIn; }

private:
    void Publish() {
        // Makes a new string instead of changing the old one, which another thread may be reading.
        // The id is stored before the flag, so a thread that sees the flag turn true and then
        // reads the id gets one at least as new.
        _id = std::make_shared<const std::string>(_user->UserId());
        _isLoggedIn = _login->IsLoggedIn();
    }

    const Ref<ILoginStateProvider> _login;
    const Ref<IUserDataProvider> _user;
    std::atomic<Ref<const std::string>> _id;
    std::atomic<bool> _isLoggedIn = false;
    Subscription _stateChanged;
    Subscription _loggedIn;
};

// Splits the system's text at the first space: "Android 14" gives the name "Android" and the
// version "14".
EnrichmentContext DescribeDevice() {
    const auto system = Device().OperatingSystem();
    // Without a space find returns npos, for which the second substr would throw. Limited to the
    // size, the whole text becomes the name and the version is empty.
    const auto nameEnd = std::min(system.find(' '), system.size());
    return {.DeviceName = Device().Model(),
            .GameClientName = Device().ProductName(),
            .GameClientVersion = BuildInfo::FullVersion(),
            .OsName = system.substr(0, nameEnd),
            .OsVersion = Text::Trim(system.substr(nameEnd))};
}

// Drops the events but reports success at once, so code that awaits a send or a flush goes on
// without delay.
class SilentStream final : public ITypedHalcyEventStream {
public:
    Task<> SendAsync(Ref<TypedEventBase>) override { return ReadyTask(); }
    Task<> SendAuthorizedAsync(Ref<TypedEventBase>) override { return ReadyTask(); }
    Task<> SendUnauthorizedAsync(Ref<TypedEventBase>) override { return ReadyTask(); }
    Task<bool> FlushAsync() override { return ReadyTask(true); }
    void Dispose() override {}
};

Ref<ITypedHalcyEventStream> CreateStream(Resolver& scope) {
    // Scenes that are shown without the game around them have no server to send events to.
    if (!scope.TryResolve<IServerConfig>()) {
        return std::make_shared<SilentStream>();
    }
    // The two callbacks below hold this object by value, so it lives as long as the stream keeps
    // them.
    const auto user = scope.Create<StreamUser>();
    return Make<TypedHalcyEventStream>(
        EventStreamConfig{.BaseUrl = scope.Resolve<IServerConfig>()->HalcyBaseUrl(),
                          .HttpService = scope.Resolve<IHttpService>(),
                          .AuthHttpService = scope.Resolve<UserService::AuthorizedHttpServiceDecorator>(),
                          .UserIdSource = [user] { return user->Id(); },
                          .AuthorizedFlagSource = [user] { return user->IsLoggedIn(); },
                          .Enrichment = DescribeDevice(),
                          .Clock = scope.Resolve<IClock>(),
                          .Delays = scope.Resolve<IDelays>(),
                          .FileSystem = scope.Resolve<IFileSystem>(),
                          .StorageBaseDir = AppStorage::EventStreamDirectory(),
                          .StorageTurn = scope.Resolve<EventStreamTurn>()->Turn,
                          .Observer = scope.Resolve<HalcyEventStreamObserver>()});
}

}  // namespace

void EventStreamInstaller::Install(ContainerBuilder& builder) {
    builder.Register<HalcyEventStreamObserver>(Lifetime::Singleton).As<IHalcyEventStreamObserver>();
    // Code that asks for the stream gets the decorator, with the stream from CreateStream inside.
    // The resolver is held weakly, so that the decorator doesn't keep alive the scope it came
    // from.
    builder
        .RegisterFactory<QuibLogsAttacherDecorator>([](Resolver& scope) {
            // The log sender sends events itself, so it is only resolved when it is used.
            return Make<QuibLogsAttacherDecorator>(
                CreateStream(scope),
                [weak = Weak<Resolver>(Self(&scope))] { return weak.lock()->Resolve<IQuibLogsAttachSender>(); },
                scope.Resolve<IErrorReportingConfiguration>(), scope.Resolve<IClock>());
        })
        .As<ITypedHalcyEventStream>();
    builder.Register<AnalyticsContext>(Lifetime::Singleton).As<IAnalyticsContext>();
    // A singleton, so that players' events and technical ones share one queue and leave together
    // on a flush.
    builder.Register<AnalyticsEventDispatcher>(Lifetime::Singleton).As<IInitializable>();
    // The type is passed by hand, as the scope can't know which text is meant; the dispatcher and
    // the context come from the scope.
    builder.RegisterFactory<IAnalyticsSender>(
        [](Resolver& scope) { return scope.Create<AnalyticsSender>(std::string(AnalyticsSender::PlayersType)); });
    // The same class under another interface: the interface that a service asks for decides the
    // type its events get.
    builder.RegisterFactory<ITechAnalyticsSender>(
        [](Resolver& scope) { return scope.Create<AnalyticsSender>(std::string(AnalyticsSender::TechType)); });
    builder.Register<UiAnalyticsTracker>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
    builder.Register<ModuleLoadTechAnalyticsReporter>(Lifetime::Singleton).As<IModuleLoadTechAnalyticsReporter>();
    // Registered just for its Initialize, where it subscribes to the app's pause and quit.
    builder.Register<EndSessionTracker>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<ErrorReportingPolicy>(Lifetime::Singleton).As<IErrorReportingPolicy>();
    builder.Register<EventStreamErrorReporter>(Lifetime::Singleton).As<IErrorReporter>();
}

}  // namespace Kavo::Core
