/*
 * Wires error handling into a container: the reporting rules, the sender of logs and the error
 * handler become singletons of the scope, and logs go out through the cards sender. Once the scope
 * is built, its handler takes over what is reported to the static ErrorHandler.
 */
#include "Kavo/Features/ErrorHandling/ErrorHandlingInstaller.h"

#include "Kavo/Core/ErrorReporting/IQuibLogsAttachSender.h"
#include "Kavo/Features/Cards/ICardsSender.h"
#include "Kavo/Features/ErrorHandling/AppErrorHandler.h"
#include "Kavo/Features/ErrorHandling/ErrorReportingFeatureConfiguration.h"

namespace Kavo::Features::ErrorHandling {

namespace {

// Sends the logs that belong to a reported error as a support card.
class CardsQuibLogsAttachSender final : public Object, public IQuibLogsAttachSender {
public:
    explicit CardsQuibLogsAttachSender(Ref<Cards::ICardsSender> cards) : _cards(std::move(cards)) {}
    Task<std::int32_t> SendLogsAsync(std::string source, CancellationToken token) override {
        return _cards->SendCardAsync(std::move(source), false, std::move(token));
    }

private:
    const Ref<Cards::ICardsSender> _cards;
};

}  // namespace

void ErrorHandlingInstaller::Install(ContainerBuilder& builder) {
    builder.Register<ErrorReportingFeatureConfiguration>(Lifetime::Singleton)
        .As<IErrorReportingConfiguration, IFeatureConfiguration>();
    builder.Register<CardsQuibLogsAttachSender>(Lifetime::Singleton).As<IQuibLogsAttachSender>();
    builder.Register<AppErrorHandler>(Lifetime::Singleton).As<IErrorHandler>();
    // Resolving creates the handler now, so that reports reach it without anyone asking for it
    // first. Its Dispose takes it out again, unless another handler has replaced it.
    builder.OnBuilt([](Resolver& scope) { ErrorHandler::SetHandler(scope.Resolve<IErrorHandler>()); });
}

}  // namespace Kavo::Features::ErrorHandling
