#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/ModulesStartController.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Room/IRoomServices.h"

// What the cards need from subsystems that are not there yet, each behind the interface that it will have. When a
// subsystem comes, its part of this file goes.
namespace App {

// Room 1, with one way to play it, pays the same for every bingo.
class PlainRoom final : public Object,
                        public Features::Room::IBingoRewardsService,
                        public Features::Room::IRoomProgressService,
                        public Features::Room::IRoundModesService {
public:
    std::vector<SkuItemDataModel> GetRewards(int, int) const override {
        return {SkuExtensions::Create(SkuId::Coins, 100), SkuExtensions::Create(SkuId::RoomTarget, 5)};
    }
    int CurrentRoomNumber() const override { return 1; }
    std::optional<Features::Room::RoundModeData> GetSelectedMode() const override {
        return Features::Room::RoundModeData{.Id = 1};
    }
};

class SilentModuleReporter final : public Object, public Bingo::Room::IModuleLoadTechAnalyticsReporter {
public:
    void ReportFailed(const std::string&, const std::exception_ptr&) override {}
};

struct CardsStandInsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
