#include "Kavo/Core/Logging/LoggingInstaller.h"

#include "Kavo/Core/Logging/EngineConsoleTarget.h"
#include "Kavo/Core/Logging/EngineDebugLogForwarder.h"
#include "Kavo/Core/Logging/RingBufferLogTarget.h"
#include "Kavo/Core/Logging/UnhandledExceptionForwarder.h"
#include "Libraries/Annalo/ConsoleTarget.h"
#include "Libraries/Annalo/LineFormatter.h"

namespace Kavo::Core {

void LoggingInstaller::Install(ContainerBuilder& builder) {
    using namespace Annalo;
    const auto registrar = std::make_shared<LogCategoryRegistrar>();
    const auto formatter =
        std::make_shared<LineFormatter>(std::make_shared<DefaultCategoryFormatter>(registrar), LineEnding::CRLF);
    const auto ring = std::make_shared<RingBufferLogTarget>(formatter);
    const auto terminal = std::make_shared<ConsoleTarget>();
    const auto console = std::make_shared<EngineConsoleTarget>();
    const auto config = std::make_shared<LogConfig>(formatter, registrar);
    config->Configure([&](LogConfig::Targets& targets) {
        targets.push_back({LogLevel::Info, LogLevel::Fatal, console});
        targets.push_back({LogLevel::Info, LogLevel::Fatal, terminal});
        targets.push_back({LogLevel::Info, LogLevel::Fatal, ring});
    });
    config->Configure(LogLevel::Info, LogLevel::Fatal);
    // Made before the first line is logged, or that would stand on the terminal twice.
    const auto engine = Make<EngineDebugLogForwarder>();
    const auto unhandled = Make<UnhandledExceptionForwarder>();
    LogManager::Init(config);

    builder.RegisterInstance(ring).As<ILogsProvider>();
    // The log outlives the scope, and then only writes to the terminal: the last lines of the process are seen there,
    // and only once.
    builder.OnDispose([=](Resolver&) {
        unhandled->Dispose();
        engine->Dispose();
        config->Configure([&](LogConfig::Targets& targets) {
            std::erase_if(
                targets, [&](const TargetConfig& target) { return target.Output == console || target.Output == ring; });
        });
    });
}

}  // namespace Kavo::Core
