#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/StartRoundDataModel.h"
#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"
#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/UI/CameraProvider.h"
#include "Kavo/Core/Utility/PoolableObject.h"

// How power-ups fly from their charger to the cells.
namespace Kavo::Bingo::PowerUps {

// The effect where a power-up hits. Its instances are used again and again.
class PoolableImpactFx : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override {}
    void OnReleaseToPool() override { Owner().SetActive(false); }

private:
    BOOST_DESCRIBE_CLASS(PoolableImpactFx, (Component), (), (), ())
};

// A thing that flies, and the effect where it hits; there need not be an effect.
struct FlyingPowerUpObjectData {
    Template<Flying3DObject> FlyingObject;
    Template<PoolableImpactFx> Fx;
};
BOOST_DESCRIBE_STRUCT(FlyingPowerUpObjectData, (), (FlyingObject, Fx))

struct WeightedPowerUpPrefabEntry {
    FlyingPowerUpObjectData FlyingItemData;
    int Weight = 0;
};
BOOST_DESCRIBE_STRUCT(WeightedPowerUpPrefabEntry, (), (FlyingItemData, Weight))

struct PowerUpFlyingItemPerTypeEntry {
    Round::PowerUpType PowerUpType = Round::PowerUpType::SingleDaub;
    std::vector<WeightedPowerUpPrefabEntry> WeightedItems;
};
BOOST_DESCRIBE_STRUCT(PowerUpFlyingItemPerTypeEntry, (), (PowerUpType, WeightedItems))

struct PowerUpFlyingObjectsByTypeSettings {
    std::vector<PowerUpFlyingItemPerTypeEntry> Settings;

    // Picks one of the power-up's flying objects at random, by their weights. Null for a power-up that doesn't fly.
    const FlyingPowerUpObjectData* GetFlyingObjectDataByType(Round::PowerUpType type) const;
};
BOOST_DESCRIBE_STRUCT(PowerUpFlyingObjectsByTypeSettings, (), (Settings))

struct FlyingItemData {
    Ref<const A2BPreset> MotionPreset;
    Handle<Flying3DObject> FlyingItem;
    // Taken from a pool, and given back when the resource ends.
    InstanceResource ItemFx;
    Handle<RectTransform> Target;
    std::function<void()> OnItemComplete;
    Round::PowerUpType PowerUpType = Round::PowerUpType::SingleDaub;
};

class IPowerUpA2bFxPlayer {
public:
    virtual ~IPowerUpA2bFxPlayer() = default;
    virtual void Initialize(Ref<ICameraProvider> cameraProvider) = 0;
    // Ends when the item has arrived; its effect plays on.
    virtual Task<> PlayA2bItemSequence(FlyingItemData item, CancellationToken token) = 0;
};

// The view and the settings are null until the charger has been loaded.
class IPowerUpA2BFxProvider {
public:
    virtual ~IPowerUpA2BFxProvider() = default;
    virtual Handle<IPowerUpA2bFxPlayer> PowerUpA2bFxView() const = 0;
    virtual Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> PowerUpFlyingObjectsByTypeSettings() const = 0;
    virtual void SetPowerUpView(Handle<IPowerUpA2bFxPlayer> view) = 0;
    virtual void SetFlyingObjectSettings(Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> settings) = 0;
};

class PowerUpA2BFxProvider final : public Object, public IPowerUpA2BFxProvider {
public:
    Handle<IPowerUpA2bFxPlayer> PowerUpA2bFxView() const override { return _view; }
    Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> PowerUpFlyingObjectsByTypeSettings() const override {
        return _settings;
    }
    void SetPowerUpView(Handle<IPowerUpA2bFxPlayer> view) override { _view = std::move(view); }
    void SetFlyingObjectSettings(Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> settings) override {
        _settings = std::move(settings);
    }

private:
    Handle<IPowerUpA2bFxPlayer> _view;
    Ref<const PowerUps::PowerUpFlyingObjectsByTypeSettings> _settings;
};

}  // namespace Kavo::Bingo::PowerUps
