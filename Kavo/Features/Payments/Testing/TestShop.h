/*
 * Lets tests run a purchase with real balances and storage while a single object acts the player's
 * part. TestShop registers the real BuyProductCommand next to a TestCustomer, which answers from
 * its public fields and writes what happens to Seen. A test sets those fields and the server's
 * answers, calls Open(), and then compares Seen and the balances. Open() must come before a
 * successful purchase, because it gives the customer the storage on which that purchase begins its
 * transaction.
 */
#pragma once

#include "Kavo/Core/DataProvider/DataProviderInstaller.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Testing/TestFeatures.h"
#include "Kavo/Features/Payments/BuyProductCommand.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/SkuSystemInstaller.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::Payments {

// Stands in for the player who buys: it pays as the test says, and notes a word for each step that he would see.
class TestCustomer final : public Object,
                           public IPurchaseService,
                           public IShowPopupControllerCommand,
                           public Lobby::IShowPageCommand,
                           public IPopupOverlayManager {
public:
    // Calls the handler inside a transaction of the store, as the real service does.
    Task<PurchaseResultData> PurchaseAsync(PurchaseData data, RewardsHandler handle, CancellationToken) override {
        // Noted before the wait, so a test that holds Paying back can already see that the payment
        // has begun.
        Seen.push_back("pays " + data.ProductName);
        co_await Paying.Task();
        if (Payment.IsSuccess()) {
            auto transaction = Storage->BeginTransaction();
            // The handler runs even if the storage is to count as full, so its changes are made
            // first and then left without a Commit().
            if (!handle(Bought, 77) || IsStorageFull) {
                co_return PurchaseResultData{PurchaseResultStatus::WillBeRecovered, "It is still open."};
            }
            transaction.Commit();
        }
        co_return Payment;
    }
    bool HasActivePopup() const override { return false; }
    Task<AnyResult> ShowRequestAsync(PopupRequest request, CancellationToken token) override {
        if (request.Type.Name() == "RewardClaimPopupController") {
            const auto& claim =
                *std::static_pointer_cast<RewardClaimPopup::RewardClaimPopupArguments>(request.Argument);
            Seen.push_back("claims");
            ClaimedId = claim.RewardId;
            return Attached(Claiming.Task(), std::move(token));
        }
        // Every other request is taken for an error popup and must carry
        // GenericErrorPopupArguments, because the cast doesn't check it.
        Seen.push_back(std::static_pointer_cast<UI::GenericErrorPopupArguments>(request.Argument)->Message.Key);
        return ReadyTask(AnyResult());
    }
    Task<Lobby::PageOrigin> GoHomeAsync(CancellationToken) override {
        // Throws from the call itself and not through the task, because this is no coroutine.
        if (!HasPages) {
            throw InvalidOperationError("There is no lobby.");
        }
        Seen.push_back("home");
        return ReadyTask(Lobby::PageOrigin());
    }
    Task<> GoBackAsync(Lobby::PageOrigin, CancellationToken) override {
        Seen.push_back("back");
        return ReadyTask();
    }
    // Only PushOverlay() and the pop that takes a handle change the count: after two pushes and
    // one such pop it is 1, and the overlay is still visible.
    bool IsOverlayVisible() const override { return Overlays > 0; }
    Ref<IPopupOverlayHandle> PushOverlay(Backdrop, CancellationToken) override {
        Overlays++;
        return Make<FadingOverlay>();
    }
    Task<> PopOverlayAsync(Ref<IPopupOverlayHandle>, CancellationToken) override {
        Overlays--;
        return ReadyTask();
    }
    Task<> SuspendOverlayAsync(Ref<IPopupOverlayHandle>, CancellationToken) override { return ReadyTask(); }
    Task<> ResumeOverlayAsync(Ref<IPopupOverlayHandle>, CancellationToken) override { return ReadyTask(); }
    Task<> PopOverlayAsync(CancellationToken) override { return ReadyTask(); }
    Task<> ShowOverlay(Backdrop, CancellationToken) override { return ReadyTask(); }
    void HideOverlay() override {}
    void Clear() override {}

    // Empties the list as it hands it out, so the next check sees only the steps since this one.
    std::vector<std::string> TakeSeen() { return std::exchange(Seen, {}); }

    PurchaseResultData Payment;
    std::vector<SkuItemDataModel> Bought{SkuExtensions::Create(SkuId::Coins, 500)};
    bool IsStorageFull = false;
    bool HasPages = true;
    // Completed from the start, so a payment goes through at once unless a test puts an open
    // source here.
    CompletionSource<> Paying = Done();
    // Open from the start: the claim popup stays up until a test completes this.
    CompletionSource<AnyResult> Claiming;
    std::string ClaimedId;
    std::vector<std::string> Seen;
    int Overlays = 0;
    Ref<IKeyValueStorage> Storage;

private:
    struct FadingOverlay final : Object, IPopupOverlayHandle {
        Task<> Ready() const override { return Delay(0.2); }
    };
    static CompletionSource<> Done() {
        CompletionSource<> done;
        done.TryComplete();
        return done;
    }
    Task<> ShowPageAsync(TypeId, const ControllerType&, CancellationToken) override { return ReadyTask(); }
};

// The economy on the real store, with features that the server drives, and a customer.
struct TestShop {
    explicit TestShop(const Installer& install)
        : Features([this, install](ContainerBuilder& builder) {
              builder.Install<DataProviderInstaller>();
              builder.Install<SkuSystem::SkuSystemInstaller>();
              builder.Register<TestAnalytics>(Lifetime::Singleton).As<IAnalyticsSender>();
              builder.Register<PresentationChain>(Lifetime::Singleton).As<IPresentationChain>();
              builder.Register<Lobby::LobbyGate>(Lifetime::Singleton).As<Lobby::ILobbyGate>();
              builder.Register<BuyProductCommand>(Lifetime::Singleton).As<IBuyProductCommand>();
              // One instance answers for all four interfaces, so Seen holds payments, popups and
              // pages in the order in which they happened.
              builder.RegisterInstance(Customer)
                  .As<IPurchaseService, IShowPopupControllerCommand, Lobby::IShowPageCommand, IPopupOverlayManager>();
              install(builder);
          }) {}

    // Customer is declared before Features, whose callback registers it, and so is destroyed after
    // it. Its reference to the storage is dropped here, while the container still exists.
    ~TestShop() { Customer->Storage = nullptr; }

    // Call this after setting what the server says.
    void Open() {
        Features.Start();
        Customer->Storage = Resolve<IKeyValueStorage>();
    }
    template <class T>
    Ref<T> Resolve() {
        return Features.Resolve<T>();
    }
    int Balance(SkuId skuId) { return Resolve<SkuSystem::IBalanceService>()->GetBalance(skuId); }
    int Pending(SkuId skuId) { return Resolve<SkuSystem::IPendingBalanceService>()->GetPendingAmount(skuId); }

    const Ref<TestCustomer> Customer = Make<TestCustomer>();
    TestFeatures Features;
};

}  // namespace Kavo::Features::Payments
