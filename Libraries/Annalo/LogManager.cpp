#include "Libraries/Annalo/LogManager.h"

#include "Libraries/Annalo/ClassLogger.h"

namespace Annalo {

// Never destroyed: threads may log until the very end.
static std::atomic<Ref<LogManager>>& Installed() {
    static auto& installed = *new std::atomic<Ref<LogManager>>([] {
        auto silent = std::make_shared<LogConfig>(std::make_shared<const NullFormatter>());
        silent->SetEnabled(false);
        return std::make_shared<LogManager>(std::move(silent));
    }());
    return installed;
}

void LogManager::Init(Ref<LogConfig> config) {
    auto manager = std::make_shared<LogManager>(std::move(config));
    Installed() = manager;
    const auto now = std::chrono::time_point_cast<TimeSpan>(std::chrono::system_clock::now());
    manager->GetLogger("Annalo.LogManager")
        .Info(">>> LogManager initialized successfully. UTC time: " + Text::HttpDate(now));
}

Ref<LogManager> LogManager::Default() {
    return Installed();
}

Logger LogManager::GetLogger(std::string tag, Ref<const LogConfig> config) const {
    if (tag.empty()) {
        throw ArgumentError("tag", "A logger needs a tag.");
    }
    return Logger(std::move(tag), config ? std::move(config) : _config);
}

const Logger& ClassLogger::Get() const {
    if (const auto* logger = _logger.load(std::memory_order_acquire)) {
        return *logger;
    }
    auto taken = std::make_unique<const Logger>(LogManager::Default()->GetLogger(_tag));
    const Logger* first = nullptr;
    return _logger.compare_exchange_strong(first, taken.get()) ? *taken.release() : *first;
}

}  // namespace Annalo
