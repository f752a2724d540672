#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"

namespace Kavo::Bingo::BingoCards {
class IBingoCard;
}

namespace Kavo::Bingo::PowerUps {

// One use of a power-up that has been charged.
class IPowerUpApplier {
public:
    virtual ~IPowerUpApplier() = default;
    virtual Task<> InitializeAsync(CancellationToken token) = 0;
    // Ends when the effect is over.
    virtual Task<> ApplyAsync(CancellationToken token) = 0;
    // May be called twice.
    virtual void Dispose() = 0;
};

class PowerUpApplierBase : public Object, public IPowerUpApplier {
public:
    Task<> InitializeAsync(CancellationToken) override { return ReadyTask(); }
    void Dispose() override {}

protected:
    explicit PowerUpApplierBase(Ref<Round::PowerUpDataModel> powerUpData) : PowerUpData(std::move(powerUpData)) {}

    // The same object as in the round's data.
    const Ref<Round::PowerUpDataModel> PowerUpData;
};

// Registered by a plug-in for the power-ups that it applies.
class IPowerUpApplierFactory {
public:
    virtual ~IPowerUpApplierFactory() = default;
    virtual bool IsApplicable(Round::PowerUpType powerUpType) const = 0;
    virtual Ref<IPowerUpApplier> Create(Ref<Round::PowerUpDataModel> powerUpData,
                                        const std::vector<Ref<BingoCards::IBingoCard>>& cards) = 0;
};

// All factories of the room, in the order of their registration. The first that is applicable is used.
class IPowerUpApplierFactoryCollection {
public:
    virtual ~IPowerUpApplierFactoryCollection() = default;
    virtual const std::vector<Ref<IPowerUpApplierFactory>>& Factories() const = 0;
};

class PowerUpApplierFactoryCollection final : public Object, public IPowerUpApplierFactoryCollection {
public:
    explicit PowerUpApplierFactoryCollection(std::vector<Ref<IPowerUpApplierFactory>> factories)
        : _factories(std::move(factories)) {}
    const std::vector<Ref<IPowerUpApplierFactory>>& Factories() const override { return _factories; }

private:
    std::vector<Ref<IPowerUpApplierFactory>> _factories;
};

}  // namespace Kavo::Bingo::PowerUps
