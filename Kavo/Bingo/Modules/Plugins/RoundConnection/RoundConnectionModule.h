#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/RoomModules.h"
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/IRoundEndPhase.h"
#include "Kavo/Bingo/Modules/Plugins/RoundConnection/RoundConnectionService.h"

namespace Kavo::Bingo::RoundConnection {

// Ends a round whose connection was lost before it gets to its results.
class ConnectionRoundEndPhase final : public Object, public Room::IRoundEndPhase {
public:
    ConnectionRoundEndPhase(Ref<IRoundConnectionService> connection, Ref<IRoundConnectionReporter> reporter)
        : _connection(std::move(connection)), _reporter(std::move(reporter)) {}
    int Order() const override { return Room::RoundEndPhaseOrder::ConnectionCheck; }
    Task<bool> ExecuteAsync(CancellationToken) override {
        _reporter->ReportRoundOver();
        return ReadyTask(_connection->State() != RoundConnectionState::Lost);
    }

private:
    Ref<IRoundConnectionService> _connection;
    Ref<IRoundConnectionReporter> _reporter;
};

// Keeps a round in step with the server that has dealt it.
class RoundConnectionModule final : public Room::ModuleBase<RoundConnectionModule> {
public:
    static constexpr auto Id = "roundConnection";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static bool IsActiveIn(const Room::RoomModulesDataModel& modules) {
        return !modules.HasFtueTutorial(Features::RoomProgression::FtueDtoTutorial::Welcome);
    }
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::RoundConnection
