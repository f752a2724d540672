/*
 * Takes the alert delay from the room's module settings and declares the controller that lets
 * overdue cells pulse. The controller collects the cards, starts a timed check for each called
 * ball and watches the pulsing cells until they calm down. The module ties the controller to the
 * settings, which it sees only through the IDaubAlertInfoProvider interface.
 */
#pragma once

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/IApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Plugins/DaubAlert/IDaubAlertInfoProvider.h"

namespace Kavo::Bingo::DaubAlert {

// Declared ahead, because the provider's base names the module and the module's base names the
// provider.
class DaubAlertModule;

class DaubAlertInfoProvider final
    : public Room::ModuleSettings<DaubAlertModule, &Room::RoomModulesDataModel::DaubAlert, IDaubAlertInfoProvider> {
public:
    // The cast comes before the division to keep the fraction: 2500 ms give 2.5 seconds, not 2.
    // Without settings the delay is 0.
    float DelaySeconds() const override { return Settings() ? static_cast<float>(Settings()->DelayMs) / 1000 : 0; }
};

// Makes called cells pulse that the player hasn't daubed for a while, until they are daubed or their card is finished.
class DaubAlertController final : public Room::ModuleControllerBase {
public:
    DaubAlertController(Ref<Room::IBingoRoomEventBus> roomEventBus, Ref<IDaubAlertInfoProvider> infoProvider,
                        Ref<Round::IAppPauseAwareDelay> delay)
        : _roomEventBus(std::move(roomEventBus)), _infoProvider(std::move(infoProvider)), _delay(std::move(delay)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    void OnBallCalled(const Room::BallCalledEvent& event);
    // With no seconds to wait it still lets a frame pass before it looks at the cards.
    Task<> AlertLaterAsync(int ballNumber, float seconds, CancellationToken token);
    // Defined in the .cpp file, so it can be used only there.
    template <class TCondition>
    void CalmDown(const TCondition& condition);

    Ref<Room::IBingoRoomEventBus> _roomEventBus;
    Ref<IDaubAlertInfoProvider> _infoProvider;
    Ref<Round::IAppPauseAwareDelay> _delay;
    // Empty until CardsReadyEvent arrives.
    BingoCards::BingoCardList _cards;
    // The cells that pulse now, each listed once.
    std::vector<Ref<BingoCards::ICardCell>> _alerting;
};

class DaubAlertModule final : public Room::ModuleBase<DaubAlertModule, DaubAlertInfoProvider, IDaubAlertInfoProvider> {
public:
    static constexpr auto Id = "daubAlert";
    static constexpr auto Type = Room::ModuleType::PlugIn;
    static void LoadAtBootstrap(ContainerBuilder& builder) {
        Room::StartWithModule<DaubAlertController, IDaubAlertInfoProvider>(builder);
    }
};

}  // namespace Kavo::Bingo::DaubAlert
