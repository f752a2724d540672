#pragma once

#include "Kavo/Bingo/Modules/Core/Round/IBingoRoundInfoProvider.h"

namespace Kavo::Bingo::Round {

BingoRoundInfoModel ToInfoModel(const Room::RoomModulesDataModel& modules);

class BingoRoundInfoProvider final : public Object, public IBingoRoundInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<BingoRoundInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "bingoRound"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Core; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource source) override;

private:
    std::optional<BingoRoundInfoModel> _infoModel;
};

// The ordinary round. The welcome round has BingoRoundFtueModule in its place.
class BingoRoundModule final
    : public Room::ModuleBase<BingoRoundModule, BingoRoundInfoProvider, IBingoRoundInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

// Registers what all kinds of rounds have. Each kind adds its own RoundStartFlowContext, IRoundTimerService,
// RoundIntroController and the phase that shows the summary.
void LoadBingoRoundCommon(ContainerBuilder& builder);

}  // namespace Kavo::Bingo::Round
