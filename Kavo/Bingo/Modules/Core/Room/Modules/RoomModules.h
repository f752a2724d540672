#pragma once

#include "Kavo/Features/RoomProgression/Api/RoomModulesDataModel.h"

// Every feature of a round enters the room as a module: it tells from the room's settings whether it is active,
// registers its services in the room's scope, and has its controllers started there. Each derives from ModuleBase,
// below, and stands in one of the lists of ModuleLists.h.
namespace Kavo::Bingo::Room {

using Features::RoomProgression::RoomModulesDataModel;

class ICompositionModule {
public:
    virtual ~ICompositionModule() = default;
    virtual void Load(ContainerBuilder& builder) = 0;
};

// A module made of functions that register its services. They run in their order.
class ModuleSource final : public Object, public ICompositionModule {
public:
    using BuildAction = void (*)(ContainerBuilder& builder);
    explicit ModuleSource(std::vector<BuildAction> actions) : _actions(std::move(actions)) {}
    void Load(ContainerBuilder& builder) override {
        for (auto action : _actions) {
            action(builder);
        }
    }

private:
    std::vector<BuildAction> _actions;
};

enum class ModuleType : std::int32_t { PlugIn, Basis, Core };
BOOST_DESCRIBE_ENUM(ModuleType, PlugIn, Basis, Core)
enum class ModuleUpdateSource : std::int32_t { CitySelect, CardPurchase, EndRound, CityUpdate, Cheat };

struct CollectResult {
    std::string ModuleId;
    Room::ModuleType ModuleType = Room::ModuleType::PlugIn;
    bool Collected = false;  // active in this room
};

class IModuleInfoProvider {
public:
    virtual ~IModuleInfoProvider() = default;
    virtual bool IsActive() const = 0;
    virtual std::string Id() const = 0;
    virtual ModuleType Type() const = 0;
};

class IModuleCollector {
public:
    virtual ~IModuleCollector() = default;
    virtual CollectResult Collect(const RoomModulesDataModel& modules, ModuleUpdateSource source) = 0;
};

class IModuleBootstrapper {
public:
    virtual ~IModuleBootstrapper() = default;
    virtual std::vector<Ref<ICompositionModule>> Modules() const = 0;
    virtual bool IsApplicableFor(const std::string& moduleId) const = 0;
};

class ModuleBootstrapper final : public Object, public IModuleBootstrapper {
public:
    ModuleBootstrapper(Ref<IModuleInfoProvider> infoProvider, Ref<ICompositionModule> module)
        : _infoProvider(std::move(infoProvider)), _module(std::move(module)) {}
    std::vector<Ref<ICompositionModule>> Modules() const override { return {_module}; }
    bool IsApplicableFor(const std::string& moduleId) const override { return moduleId == _infoProvider->Id(); }

private:
    Ref<IModuleInfoProvider> _infoProvider;
    Ref<ICompositionModule> _module;
};

// The parent of all module controllers of a room.
class IModulesStartController {
public:
    virtual ~IModulesStartController() = default;
    // Starts the controller without awaiting it. If it fails, that is reported as a failure of the module.
    virtual void ExecuteController(const ControllerType& type, const std::string& moduleId) = 0;
};

class IModuleControllerStarter {
public:
    virtual ~IModuleControllerStarter() = default;
    virtual bool IsApplicableFor(const std::string& moduleId) const = 0;
    virtual void Start(IModulesStartController& controller) = 0;
};

// Starts a controller of the module that the info provider describes.
class ModuleControllerStarter final : public Object, public IModuleControllerStarter {
public:
    ModuleControllerStarter(Ref<IModuleInfoProvider> infoProvider, const ControllerType& type)
        : _infoProvider(std::move(infoProvider)), _type(type) {}
    bool IsApplicableFor(const std::string& moduleId) const override { return _infoProvider->Id() == moduleId; }
    void Start(IModulesStartController& controller) override {
        controller.ExecuteController(_type, _infoProvider->Id());
    }

private:
    Ref<IModuleInfoProvider> _infoProvider;
    const ControllerType& _type;
};

// Registers the controller, so that the room starts it together with the module.
template <class TController, class TInfoProvider>
void StartWithModule(ContainerBuilder& builder) {
    builder
        .RegisterFactory<ModuleControllerStarter>(
            [](Resolver& scope) {
                return Make<ModuleControllerStarter>(scope.Resolve<TInfoProvider>(), ControllerTypeOf<TController>);
            },
            Lifetime::Transient)
        .template As<IModuleControllerStarter>();
}

// Runs until the room ends.
using ModuleControllerBase = ControllerWithResultBase<>;

// Describes a module that reads nothing from the room's settings but whether it is active.
template <class TModule>
class ModuleInfo final : public Object, public IModuleInfoProvider, public IModuleCollector {
public:
    bool IsActive() const override { return _isActive; }
    std::string Id() const override { return TModule::Id; }
    ModuleType Type() const override { return TModule::Type; }
    CollectResult Collect(const RoomModulesDataModel& modules, ModuleUpdateSource) override {
        _isActive = TModule::IsActiveIn(modules);
        return {Id(), Type(), _isActive};
    }

private:
    bool _isActive = false;
};

// Describes a module that is active in rooms with a section of settings for it, and keeps that section.
template <class TModule, auto Section, class TInterface = IModuleInfoProvider>
class ModuleSettings : public Object, public TInterface, public IModuleCollector {
public:
    // Empty where the module isn't active.
    const auto& Settings() const { return _settings; }
    bool IsActive() const override { return _settings.has_value(); }
    std::string Id() const override { return TModule::Id; }
    ModuleType Type() const override { return TModule::Type; }
    CollectResult Collect(const RoomModulesDataModel& modules, ModuleUpdateSource) override {
        if (modules.*Section) {
            _settings = modules.*Section;
        }
        return {Id(), Type(), IsActive()};
    }

private:
    std::remove_cvref_t<decltype(std::declval<RoomModulesDataModel>().*Section)> _settings;
};

// A module of the usual form:
//
//     class CandyPowerUpModule final : public Room::ModuleBase<CandyPowerUpModule> {
//     public:
//         static constexpr auto Id = "candyPowerUp";
//         static constexpr auto Type = Room::ModuleType::PlugIn;
//         static bool IsActiveIn(const Room::RoomModulesDataModel&) { return true; }
//         // Registers the services in the room's scope.
//         static void LoadAtBootstrap(ContainerBuilder& builder) {
//             Room::StartWithModule<CandyPowerUpModuleController, Room::ModuleInfo<CandyPowerUpModule>>(builder);
//         }
//     };
//
// A module that reads its section of the settings passes ModuleSettings as TInfoProvider, or an info provider of its
// own. After it come the interfaces under which others see the info provider; StartWithModule takes the first of them.
template <class TModule, class TInfoProvider = ModuleInfo<TModule>, class... TInterfaces>
class ModuleBase : public Object, public ICompositionModule {
public:
    // Registers what tells whether the module is active. Its services follow in LoadAtBootstrap, only if it is.
    void Load(ContainerBuilder& builder) final { LoadModule(builder); }

private:
    static void LoadModule(ContainerBuilder& builder) {
        builder
            .RegisterFactory<ModuleBootstrapper>(
                [](Resolver& scope) {
                    return Make<ModuleBootstrapper>(scope.Resolve<TInfoProvider>(),
                                                    Make<ModuleSource>(std::vector<ModuleSource::BuildAction>{
                                                        &LoadModule, &TModule::LoadAtBootstrap}));
                },
                Lifetime::Scoped)
            .template As<IModuleBootstrapper>();
        builder.Register<TInfoProvider>(Lifetime::Scoped).template As<IModuleCollector, TInterfaces...>();
    }
};

// Names the templates that are loaded before any module starts. Settings and pictures don't belong here: whoever needs
// them loads them by their own type.
class IModulePreloadAssetPathProvider {
public:
    virtual ~IModulePreloadAssetPathProvider() = default;
    virtual std::vector<std::string> GetMandatoryAssets() const = 0;
};

}  // namespace Kavo::Bingo::Room
