#pragma once

#include "Kavo/Bingo/Modules/Core/Round/IBingoRoundInfoProvider.h"

namespace Kavo::Bingo::Round {

class BingoRoundFtueInfoProvider final : public Object, public IBingoRoundInfoProvider, public Room::IModuleCollector {
public:
    const std::optional<BingoRoundInfoModel>& InfoModel() const override { return _infoModel; }
    bool IsActive() const override { return _infoModel.has_value(); }
    std::string Id() const override { return "bingoRoundFtue"; }
    Room::ModuleType Type() const override { return Room::ModuleType::Core; }
    Room::CollectResult Collect(const Room::RoomModulesDataModel& modules, Room::ModuleUpdateSource source) override;

private:
    std::optional<BingoRoundInfoModel> _infoModel;
};

// The welcome round, which takes the place of an ordinary one. A film comes before it, and its time is never over.
class BingoRoundFtueModule final
    : public Room::ModuleBase<BingoRoundFtueModule, BingoRoundFtueInfoProvider, IBingoRoundInfoProvider> {
public:
    static void LoadAtBootstrap(ContainerBuilder& builder);
};

}  // namespace Kavo::Bingo::Round
