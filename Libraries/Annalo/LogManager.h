#pragma once

#include "Libraries/Annalo/Logger.h"

namespace Annalo {

// Gives out loggers. Those taken before Init never write anything, which is why classes log through a ClassLogger.
class LogManager {
public:
    explicit LogManager(Ref<LogConfig> config) : _config(std::move(config)) {}

    // Installs a new manager for the whole process. Loggers made earlier keep their configuration.
    static void Init(Ref<LogConfig> config);
    // The installed manager; a silent one before Init.
    static Ref<LogManager> Default();

    // Makes a new logger. It uses the manager's configuration unless another one is given.
    Logger GetLogger(std::string tag, Ref<const LogConfig> config = nullptr) const;

    const Ref<LogConfig>& Config() const { return _config; }

private:
    Ref<LogConfig> _config;
};

}  // namespace Annalo
