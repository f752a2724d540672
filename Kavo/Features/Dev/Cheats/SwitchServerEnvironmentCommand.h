#pragma once

#include "Kavo/Core/Controllers/IAppRestartCommand.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Features::Dev {

// Moves the game to another server environment. That has other players, so the game restarts there without any data.
class SwitchServerEnvironmentCommand final : public Object {
public:
    SwitchServerEnvironmentCommand(Ref<IAppRestartCommand> restart, Ref<IKeyValueStorage> storage)
        : _restart(std::move(restart)), _storage(std::move(storage)) {}

    void SwitchToProduction();
    void SwitchToPreproduction();

private:
    void StartAnew();

    Ref<IAppRestartCommand> _restart;
    Ref<IKeyValueStorage> _storage;
};

}  // namespace Kavo::Features::Dev
