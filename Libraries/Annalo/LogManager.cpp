#include "Libraries/Annalo/LogManager.h"

#include "Libraries/Annalo/ClassLogger.h"
#include "Libraries/Annalo/CommonTargets.h"

namespace Annalo {

// The installed manager. It is never destroyed, as threads may log until the process ends.
static std::atomic<Ref<LogManager>>& Installed() {
    static auto& installed = *new std::atomic<Ref<LogManager>>([] {
        auto silent = std::make_shared<LogConfig>(std::make_shared<const NullFormatter>());
        silent->SetEnabled(false);
        return std::make_shared<LogManager>(std::move(silent));
    }());
    return installed;
}

// Grows with each Init, so that a ClassLogger notices a new manager.
static std::atomic<std::uint32_t> installedTurn = 0;

// The targets that every configuration gets, see CommonTargets.h.
static LogConfig::Targets& Common() {
    static auto& common = *new LogConfig::Targets();
    return common;
}

void AddCommonTarget(TargetConfig target) {
    Common().push_back(std::move(target));
}

void RemoveCommonTarget(const Ref<Target>& target) {
    std::erase_if(Common(), [&](const TargetConfig& common) { return common.Output == target; });
}

void LogManager::Init(Ref<LogConfig> config) {
    config->Configure([](LogConfig::Targets& targets) {
        for (const auto& common : Common()) {
            std::erase_if(targets, [&](const TargetConfig& target) { return target.Output == common.Output; });
            targets.push_back(common);
        }
    });
    auto manager = std::make_shared<LogManager>(std::move(config));
    Installed() = manager;
    ++installedTurn;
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

struct ClassLogger::Taken {
    std::uint32_t Turn;
    Logger Log;
    // The logger taken before. It is kept because another thread may still write with it.
    const Taken* Before;
};

const Logger& ClassLogger::Get() const {
    const auto* taken = _taken.load(std::memory_order_acquire);
    const auto turn = installedTurn.load(std::memory_order_acquire);
    return taken && taken->Turn == turn ? taken->Log : Take(turn);
}

const Logger& ClassLogger::Take(std::uint32_t turn) const {
    auto* next = new Taken{turn, LogManager::Default()->GetLogger(_tag), _taken.load()};
    while (!_taken.compare_exchange_strong(next->Before, next)) {
    }
    return next->Log;
}

}  // namespace Annalo
