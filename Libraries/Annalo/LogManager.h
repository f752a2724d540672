#pragma once

#include "Libraries/Annalo/Logger.h"

namespace Annalo {

// Gives out loggers. Those taken before Init stay silent for good, which is why a class that logs has a ClassLogger.
class LogManager {
public:
    explicit LogManager(Ref<LogConfig> config) : _config(std::move(config)) {}

    // Installs a new manager for the process. Loggers made earlier keep the configuration they have.
    static void Init(Ref<LogConfig> config);
    // The installed manager; a silent one before Init.
    static Ref<LogManager> Default();

    // A new one at each call; bound to the manager's configuration unless another one is given.
    Logger GetLogger(std::string tag, Ref<const LogConfig> config = nullptr) const;

    const Ref<LogConfig>& Config() const { return _config; }

private:
    Ref<LogConfig> _config;
};

}  // namespace Annalo
