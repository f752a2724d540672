/*
 * Puts a reward, an offer and a set of power-ups on the page and lets its buttons move the
 * player's balances. Initialize stores the reward's content under one id and builds the panel for
 * the same id. Taps arrive through PageController and end in AnswerAsync, which chooses by the
 * button's name; a name it doesn't know does nothing. Grant claims the reward as pending and
 * Confirm releases what is pending, so the balance rises in the second step and not in the first.
 */
#include "App/Styles/PageController.h"
#include "App/Styles/ScreenPages.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/ISkuWidgetsFactory.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/SkuMultiplierColorsProvider.h"

namespace App {

using namespace Kavo::Features::SkuSystem;

// Shows rewards that are added to the player's real balances, and spends from these.
class EconomyPage : public ScreenPage {
public:
    // No code here assigns these handles, yet the controller's Initialize uses all three without a
    // check, so they must be set by the time it runs.
    Handle<RewardPanelWidgetView> _reward;
    Handle<RewardPanelWidgetView> _offer;
    Handle<CommonRewardPanelWidgetView> _powerUps;

private:
    BOOST_DESCRIBE_CLASS(EconomyPage, (ScreenPage), (_reward, _offer, _powerUps), (), ())
};
COMPONENT(EconomyPage);

namespace {

const ClassLogger Log("EconomyPage");

// Ties the steps together: the content, the panel, the pending claim and its confirmation all have
// to name the same id.
constexpr auto RewardId = "styles_reward";

class EconomyPageController final : public PageController<EconomyPage> {
public:
    EconomyPageController(Ref<ISkuWidgetsFactory> widgets, Ref<IBalanceService> balances,
                          Ref<IPendingBalanceService> pending, Ref<IRewardsRegistry> rewards,
                          Ref<IRewardClaimService> rewardClaim, Ref<IBalanceContext> context,
                          Ref<IKeyValueStorage> storage, Ref<ISkuMultiplierColorsProvider> colours)
        : _widgets(std::move(widgets)),
          _balances(std::move(balances)),
          _pending(std::move(pending)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)),
          _context(std::move(context)),
          _storage(std::move(storage)),
          _colours(std::move(colours)) {}

    void Initialize() override {
        PageController::Initialize();
        // The content is registered first, so that the id already stands for something when the
        // panel for it is created.
        _rewards->SetRewardContent(
            RewardId,
            SkuExtensions::ToCollection({{SkuId::Coins, 1500}, {SkuId::Stars, 5}, {SkuId::PowerUpBomb, 3}}, RewardId));
        _panel = _widgets->CreateRewardPanel(View()->_reward, RewardId);

        // Built apart from the other items because it needs an extra entry in SkuData before it
        // goes into the list.
        auto offer = SkuExtensions::Create(SkuId::Coins, 12000);
        offer.SkuData["oldAmount"] = 8000;
        View()->_offer->Setup({offer, SkuExtensions::Create(SkuId::PowerUpGacha, 10),
                               SkuExtensions::Create(SkuId::PowerUpCandy, 5),
                               SkuExtensions::Create(SkuId::FreeRound, 1)});
        std::vector<SkuItemDataModel> powerUps;
        for (const auto skuId : Enums::All<SkuId>()) {
            // Goes by the order of the enum: a value that is added between these two appears in
            // the panel by itself, and moving either end changes what is shown.
            if (skuId >= SkuId::PowerUpSingleDaub && skuId <= SkuId::PowerUpSuperCharger) {
                powerUps.push_back(SkuExtensions::Create(skuId, 5));
            }
        }
        View()->_powerUps->Setup(powerUps);
    }
    void Dispose() override {
        // There is no panel until Initialize has run.
        if (_panel) {
            _panel->Dispose();
        }
        PageController::Dispose();
    }

private:
    Task<> AnswerAsync(std::string name, CancellationToken token) override {
        if (name == "Grant") {
            Grant();
            co_await View()->_reward->PlayShowAnimationAsync(token);
        } else if (name == "Confirm") {
            _panel->ShowClaimAnimation();
            // Releases what Grant has claimed under this id; with the 1500 coins of the reward, a
            // balance of 20000 becomes 21500.
            _pending->ConfirmAll(RewardId);
        } else if (name == "Spend" || name == "Overspend") {
            // Not passed to TrySpend, only kept in a local that lives until the spending is done.
            auto context = _context->CreateContext("Styles", BalanceMovementConsts::ActionUse);
            // "Overspend" asks for one coin more than there is, for example 21001 of 21000, to try
            // the case in which the balance must stay as it is.
            _balances->TrySpend(SkuId::Coins, name == "Spend" ? 500 : _balances->GetBalance(SkuId::Coins) + 1);
        } else if (name == "Multiply") {
            co_await MultiplyAsync(token);
        }
    }

    void Grant() {
        // The claim is made between the start of the transaction and its commit. The context is
        // held in a local for that whole time, since the claim itself is given only the reward's
        // id.
        auto transaction = _storage->BeginTransaction();
        auto context = _context->CreateContext("Styles", BalanceMovementConsts::ActionClaimRewards, RewardId);
        _rewardClaim->ClaimAsPending(RewardId);
        transaction.Commit();
    }

    Task<> MultiplyAsync(CancellationToken token) {
        int multiplier = 1;
        for (const auto& view : View()->_reward->SkuViews()) {
            // The colours are awaited view by view, but the sequences are only started, so they
            // overlap. The increment takes effect after the argument is read: the first view gets
            // the colours for 1, and the lines below already see 2.
            const auto colours = co_await _colours->GetMultiplierColorsDataAsync(multiplier++, token);
            Forget(
                view->PlayMultiplierSequenceAsync(view->CurrentAmount() * (multiplier - 1), multiplier, colours, token),
                Log, token);
        }
    }

    Ref<ISkuWidgetsFactory> _widgets;
    Ref<IBalanceService> _balances;
    Ref<IPendingBalanceService> _pending;
    Ref<IRewardsRegistry> _rewards;
    Ref<IRewardClaimService> _rewardClaim;
    Ref<IBalanceContext> _context;
    Ref<IKeyValueStorage> _storage;
    Ref<ISkuMultiplierColorsProvider> _colours;
    Ref<IRewardPanelWidgetController> _panel;
};

}  // namespace

void EconomyPageInstaller::Install(ContainerBuilder& builder) {
    RegisterViewController<EconomyPageController, EconomyPage>(builder);
}

}  // namespace App
