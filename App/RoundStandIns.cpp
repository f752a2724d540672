/*
 * Stands in for the server where rooms and rounds are concerned. One object takes on three roles:
 * it has no room settings to give, refuses to deal a round and accepts reports of ended rounds
 * without keeping them. The installer binds the three interfaces to that object.
 */
#include "App/RoundStandIns.h"

#include "Kavo/Bingo/Modules/Core/Round/Data/RoundReports.h"
#include "Kavo/Bingo/Modules/Core/Round/Data/StartRoundService.h"
#include "Kavo/Features/Room/RoomConfigLoadService.h"

namespace App {

using namespace Kavo::Bingo;
using namespace Kavo::Features;

namespace {

class NoServerRounds final : public Object,
                             public Features::Room::IRemoteRoomConfigsDataService,
                             public Round::IRemoteRoundDataService,
                             public Round::IRoundEndReceiver {
public:
    Task<std::optional<RoomProgression::RoomDataModel>> LoadConfigAsync(int, CancellationToken) override {
        return ReadyTask(std::optional<RoomProgression::RoomDataModel>());
    }
    Task<Ref<Round::StartRoundDataModel>> LoadAsync(std::string, int, int, CancellationToken) override {
        // This is no coroutine, so the exception leaves the call itself, before there is a task to
        // await.
        throw NotSupportedError("The server deals no rounds yet.");
    }
    Task<> EndRoundAsync(std::string, Round::EndRoundRequest) override { return ReadyTask(); }
};

}  // namespace

void RoundStandInsInstaller::Install(ContainerBuilder& builder) {
    // As a singleton, the same instance answers for the three interfaces.
    builder.Register<NoServerRounds>(Lifetime::Singleton)
        .As<Features::Room::IRemoteRoomConfigsDataService, Round::IRemoteRoundDataService, Round::IRoundEndReceiver>();
}

}  // namespace App
