#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/BingoCardsModule.h"
#include "Kavo/Bingo/Modules/Basis/Character/ICharacterChargeService.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModule.h"
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/RoundLastChanceModuleController.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsService.h"
#include "Kavo/Bingo/Modules/Plugins/EndLastChance/EndLastChanceModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceCannon/LastChanceCannonModule.h"
#include "Kavo/Bingo/Modules/Plugins/LastChanceWildDaubs/LastChanceWildDaubsModule.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationFactory.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/ExitRoundConfirmation/ExitRoundConfirmationContent.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/SkuSystem/Testing/TestWallet.h"

namespace Kavo::Bingo::RoundLastChance {

// Answers for the player when a popup asks whether to leave.
class ExitQuestion final : public Object, public IShowPopupControllerCommand {
public:
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest, CancellationToken token) override {
        // Counted before the wait, so a question that is cancelled while the player thinks is
        // counted as well.
        Asked++;
        // With no thinking time the answer comes without a wait, and the game needs no step for
        // it.
        if (ThinkingSeconds > 0) {
            co_await Delay(ThinkingSeconds, token);
        }
        // Leaves is read after the wait, so a test can still change the answer while the question
        // is open.
        co_return AnyResult(std::make_shared<bool>(Leaves));
    }

    int Asked = 0;
    double ThinkingSeconds = 0;
    bool Leaves = false;
};

// The folds run from left to right, and every Load is done before the first LoadAtBootstrap. For
// modules A and B the order is A and B loaded, then A and B bootstrapped.
template <class... TModule>
void InstallModules(ContainerBuilder& builder) {
    (Make<TModule>()->Load(builder), ...);
    (TModule::LoadAtBootstrap(builder), ...);
}

// A room with two cards after its last ball, for tests of the last chance.
class LastChanceRoom {
public:
    explicit LastChanceRoom(Installer installer = {}) : _installer(std::move(installer)) {}

    // Cannon and wild daubs only take part if `modules` has settings for them.
    void OpenRoom(const Room::RoomModulesDataModel& modules = {}, int shots = 2) {
        // The top panel comes from the real layout prefab, while the rest of the room stays a
        // plain test layout.
        _room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                            "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                        &_room.Layout->Place->Owner())
                                ->TopPanel();
        _room.Root->Execute<EndLastChance::EndLastChanceController>();
        // Started only if the module collects settings from `modules`; the end of the last chance,
        // started above, has no such condition.
        Start<LastChanceCannon::LastChanceCannonModule, LastChanceCannon::LastChanceCannonController,
              LastChanceCannon::ILastChanceCannonService>(modules);
        Start<LastChanceWildDaubs::LastChanceWildDaubsModule, LastChanceWildDaubs::LastChanceWildDaubsController,
              LastChanceWildDaubs::ILastChanceWildDaubsService>(modules);
        // Comes after the activities, so their controllers are already started when this one
        // begins.
        _room.Root->Execute<RoundLastChanceModuleController>();

        Round::StartRoundDataModel round{.RoundId = "round"};
        // Makes as many equal shots as asked for. The count must not be negative, as the cast
        // would turn it into a huge size.
        round.Cannon.emplace().Shots.resize(static_cast<std::size_t>(shots), {.Outcomes = {{}}});
        for (const auto& card : Cards) {
            round.Cards.push_back({.CardId = card->Id()});
            // Activates the card but then switches its cells off, which is the state a card is in
            // after the last ball.
            card->Activate();
            card->DeactivateCells();
        }
        // The events go out in the order data, cards, start, so a listener to a later one can rely
        // on what the earlier ones brought. The round is copied into a shared constant object that
        // listeners may keep.
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
        _room.Bus->Publish(Room::CardsReadyEvent{{Cards.begin(), Cards.end()}});
        _room.Bus->Publish(Room::RoundStartedEvent{});
        // Lets tasks that were started by these events run before the test goes on.
        _room.Game.Step(0.1);
    }
    template <class TModule, class TController, class TResources>
    void Start(const Room::RoomModulesDataModel& modules) {
        // Collect both stores the settings in the module's info and tells whether there were any,
        // so it has to come before the controller starts.
        if (_room.Resolve<LastChanceActivityInfo<TModule>>()->Collect(modules, {}).Collected) {
            _room.Root->Execute<LastChanceActivityModuleControllerOf<TController, TResources>>();
        }
    }
    Task<bool> EndRound() {
        return Make<LastChanceRoundEndPhase>(_room.Resolve<LastChancePhaseSignal>())->ExecuteAsync({});
    }
    // Ends the round and waits until the panel of the last chance stands.
    Task<bool> EndRoundAndWait() {
        // The task is started before the step, so the phase makes progress during that second. It
        // may still be running when it is returned, and the caller can check it for the result
        // later.
        auto end = EndRound();
        _room.Game.Step(1);
        return end;
    }
    Subscription Register(RoundLastChanceActivitySlotId slot, RoundLastChanceActivity activity) {
        return _room.Resolve<IRoundLastChanceActivitiesRegistry>()->Register(slot, std::move(activity));
    }
    // The first step is done at once, and the second lasts 10000 seconds or until its token is
    // cancelled. In a test it thus stays open until something else ends it.
    static RoundLastChanceActivity Idle() {
        return {[](const auto&, const auto&) { return ReadyTask(); },
                [](CancellationToken token) { return Delay(10000, token); }};
    }
    // Lists the cells card by card and by index within a card, so tests can compare the result
    // with a fixed sequence.
    std::vector<BingoCards::CardCellData> CellsDaubedBy(BingoCards::DaubSource source) const {
        std::vector<BingoCards::CardCellData> cells;
        for (const auto& card : Cards) {
            for (const auto& cell : card->Cells()) {
                if (cell->DaubState().DaubSource == source) {
                    cells.push_back({card->Id(), cell->Index()});
                }
            }
        }
        return cells;
    }

    // Members are made in the order of their declaration, and the setup of _room uses the
    // installer, storage, wallet and question. These must therefore stay above it.
    const Installer _installer;
    TestStorage _storage;
    const Ref<Features::SkuSystem::TestWallet> _wallet = Make<Features::SkuSystem::TestWallet>();
    const Ref<ExitQuestion> _question = Make<ExitQuestion>();
    TestRoomScope _room{[this](ContainerBuilder& builder) {
        // Registered as an instance, so the test and the room work with the same wallet. The
        // question and the storage are shared in the same way.
        builder.RegisterInstance(_wallet)
            .As<Features::SkuSystem::IBalanceService, Features::SkuSystem::IBalanceContext>();
        builder.RegisterInstance(_question).As<IShowPopupControllerCommand>();
        builder.RegisterInstance(_storage.Storage).As<IKeyValueStorage>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
        builder.Register<Features::Room::TestRoundModes>(Lifetime::Singleton)
            .As<Features::RoundModes::IRoundModesService>();
        builder.Register<Features::Room::TestBingoRewards>(Lifetime::Singleton)
            .As<Features::Room::IBingoRewardsService>();
        builder.Register<Features::SkuSystem::FlyingSkuTargetWidgetsRegistry>(Lifetime::Singleton);
        builder.Register<Features::ExitRoundConfirmation::ExitRoundConfirmationContentRegistry>(Lifetime::Singleton)
            .As<Features::ExitRoundConfirmation::IExitRoundConfirmationContentRegistry>();
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<Round::ModifierEffectsTaskAwaiter>(Lifetime::Singleton)
            .As<Round::IModifierEffectsTaskAwaiter>();
        builder.Register<Round::RoundRewardsService>(Lifetime::Scoped).As<Round::IRoundRewardsService>();
        builder.Register<Character::NoCharacterChargeService>(Lifetime::Singleton)
            .As<Character::ICharacterChargeService>();
        builder.Install<A2BAnimationInstaller>();
        InstallModules<BingoCards::BingoCardsModule, RoundLastChanceModule, EndLastChance::EndLastChanceModule,
                       LastChanceCannon::LastChanceCannonModule, LastChanceWildDaubs::LastChanceWildDaubsModule>(
            builder);
        // Runs after the registrations above, so a test can add its own on top of them; an empty
        // installer is skipped.
        if (_installer) {
            _installer(builder);
        }
    }};
    // The cards have the ids 1 and 2, can win three bingos each and start without daubs.
    std::vector<Ref<BingoCards::BingoCard>> Cards{BingoCards::MakeTestCard(1, 3), BingoCards::MakeTestCard(2, 3)};
    std::vector<Room::LastChanceActivatedEvent> _uses;
    // Declared last because it needs the bus of the room and adds to _uses. Being destroyed first,
    // it stops listening while both still exist.
    Subscription _used =
        _room.Bus->Subscribe<Room::LastChanceActivatedEvent>([this](const auto& event) { _uses.push_back(event); });
};

// The price goes into the first entry of the cost. Wild daubs get no settings here.
inline Room::RoomModulesDataModel RoomWithCannon(int price = 100) {
    return {.Cannon = Features::RoomProgression::CannonDataModel{.Id = "cannon", .Cost = {{{1, price}, {1, 7}}}}};
}
inline Room::RoomModulesDataModel RoomWithWildDaubs() {
    return {.WildDaub = Features::RoomProgression::WildDaubDataModel{.Cost = {{{1, 200}}}}};
}
inline constexpr auto ActivityButton = "_activateButton";

}  // namespace Kavo::Bingo::RoundLastChance
