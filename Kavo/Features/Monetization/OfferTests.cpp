/*
 * Tests offers as a whole on a test shop: the configuration goes in as JSON, entries are claimed
 * through ClaimRequested, and the effects are read from balances, entry states and the stored
 * feature state. The fixture gives each opened offer a scope of its own, while the shop keeps the
 * claims, so that an offer can be closed and opened again within a test. The converter and the
 * sequential rule are tested without a shop.
 */
#include <gmock/gmock.h>

#include "Base/Testing/CapturedErrors.h"
#include "Base/Testing/Settle.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Features/Monetization/Engines/OfferEngineControllerBase.h"
#include "Kavo/Features/Monetization/Offer/OfferClaimController.h"
#include "Kavo/Features/Monetization/Widget/OfferWidgets.h"
#include "Kavo/Features/Payments/Testing/TestShop.h"

namespace Kavo::Features::Monetization {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Knows no price and has nothing to fetch, so price buttons work without a real store.
struct NoPrices final : Object, Payments::IProductPriceService {
    Event<>& ProductsFetched() override { return Fetched; }
    Ref<const Payments::ProductPrice> GetCachedPrice(const std::string&) const override { return nullptr; }
    Task<> FetchProductsAsync(std::vector<std::string>, CancellationToken) override { return ReadyTask(); }
    Event<> Fetched;
};

// Shows one entry after the other in the same place.
class TurnsController final : public OfferEngineControllerBase<SimpleOfferView> {
public:
    using OfferEngineControllerBase::OfferEngineControllerBase;

    void Initialize() override {
        OfferEngineControllerBase::Initialize();
        _place = Instantiate(Assets::Load<Template<>>("Art/popups/kavo-ui-popup-offer/Entry"), &View()->Owner());
        Bind(_place, 0);
    }

private:
    OfferProgression Progression() const override { return &SimpleProgression; }
    // The same object is bound to the next entry: after entry 0 it shows entry 1. There is no
    // check for the end, so a test must not claim the last entry through it.
    void OnEntryClaimed(int entryId) override { Bind(_place, entryId + 1); }

    Handle<SceneObject> _place;
};

}  // namespace

// The offer's first entry costs 100 coins in two parts, the second costs money, the third nothing.
class OfferTests : public testing::Test {
protected:
    OfferTests() {
        // The entries give 1, 10 and 100 stars, so the sum tells which were paid: 101 means the
        // first and the third. The second lists a free option before the money one, so it is only
        // bought if money is preferred.
        _shop.Features.Server->Say("ovra_offer", R"({"eventId": "spring", "startTimeSec": 1, "configuration": {
            "manifestId": "layout", "tiers": [{"tierId": "t1", "milestones": [
                {"id": "m0", "costOptions": [{"type": "SKU", "skuCostObject": [
                    {"skuId": 15430001, "skuData": {"amount": 60}}, {"skuId": 15430001, "skuData": {"amount": 40}}]}],
                 "rewards": {"skus": [{"skuId": 15430003, "skuData": {"amount": 1}}]}},
                {"id": "m1", "costOptions": [{"type": "FREE"}, {"type": "REAL_MONEY",
                    "realMoneyCostObject": {"mobileProductName": "chest"}}],
                 "rewards": {"skus": [{"skuId": 15430003, "skuData": {"amount": 10}}]}},
                {"id": "m2", "rewards": {"skus": [{"skuId": 15430003, "skuData": {"amount": 100}}]}}
            ]}]}})");
        _shop.Open();
        // Exactly the first entry's price, 60 + 40.
        SetCoins(100);
    }
    // Ends the scope while the shop that it was created from still exists, as members are
    // destroyed only after this body.
    ~OfferTests() override { Close(); }

    void SetCoins(int coins) { _shop.Resolve<SkuSystem::IBalanceService>()->Set(SkuId::Coins, coins); }
    int Stars() { return _shop.Balance(SkuId::Stars); }

    // Opens the offer as its popup does.
    void Open(OfferProgression progression = &SimpleProgression) {
        // Opening again drops the old scope, but not the claims, which are in the shop's
        // container.
        Close();
        _scope = _shop.Features.Scope->CreateScope([&](ContainerBuilder& builder) {
            builder.RegisterInstance(std::make_shared<const OfferArguments>(
                OfferArguments{_shop.Resolve<OvraOfferFeatureConfiguration>()->GetEntry("spring"), {}}));
            builder.Register<OfferEventContext>(Lifetime::Singleton);
            builder.Register<OfferClaimController>(Lifetime::Singleton).As<IInitializable>();
            builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
            builder.Register<NoPrices>(Lifetime::Singleton).As<Payments::IProductPriceService>();
            RegisterViewController<PriceButtonController, PriceButtonView>(builder);
        });
        _offer = _scope->Resolve<OfferEventContext>();
        // Counts anew for each opening, and subscribes before Start so that a request raised
        // during it counts, too.
        _closes = 0;
        _closing = _offer->CloseRequested.Subscribe([this] { _closes++; });
        _offer->Start(progression);
    }
    void Close() {
        if (_scope) {
            // _scope is already null when Dispose runs, so another Close does nothing.
            std::exchange(_scope, nullptr)->Dispose();
        }
    }
    void Claim(int entryId) {
        // Raising starts the claim, and completing Claiming lets it go on if it waits there. The
        // used one is then replaced, so that the next claim gets a fresh one.
        _offer->ClaimRequested.Raise(entryId);
        _shop.Customer->Claiming.TryComplete(nullptr);
        _shop.Customer->Claiming = {};
    }
    std::string States() const {
        std::string states;
        for (const auto& entry : _offer->Event().Entries) {
            // In the order of the entries, x is claimed, - locked and o claimable: "oox" means
            // that just the third is claimed.
            states += entry.State == OfferEntryState::Claimed  ? 'x'
                      : entry.State == OfferEntryState::Locked ? '-'
                                                               : 'o';
        }
        return states;
    }

    // Registered with the shop and not in Open, so that claims outlive the offer's scope.
    Payments::TestShop _shop{[](ContainerBuilder& builder) {
        builder.Register<OvraOfferFeatureConfiguration>(Lifetime::Singleton)
            .As<OvraOfferFeatureConfiguration, IFeatureConfiguration>();
        builder.Register<OvraOfferFeatureState>(Lifetime::Singleton)
            .As<OvraOfferFeatureState, IFeatureState, IFeatureEventRequestParametersProvider>();
        builder.Register<OfferClaims>(Lifetime::Singleton);
    }};
    Ref<Resolver> _scope;
    Ref<OfferEventContext> _offer;
    int _closes = 0;
    Subscription _closing;
};

TEST_F(OfferTests, EachEntryIsGivenOnceInARunOfTheEvent) {
    Open();
    EXPECT_EQ(States(), "ooo");
    Claim(2);
    EXPECT_EQ(Stars(), 100);
    EXPECT_EQ(States(), "oox");
    Open();
    EXPECT_EQ(States(), "oox") << "It was opened again.";
    // The second claim of entry 2 pays nothing: its earlier 100 stars and 1 from entry 0 make 101.
    // Entry 0 takes all 100 coins.
    Claim(2);
    Claim(0);
    EXPECT_EQ(Stars(), 101);
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 0);
    EXPECT_EQ(_closes, 0);

    const auto state = _shop.Resolve<OvraOfferFeatureState>();
    EXPECT_FALSE(state->IsRetired("spring"));
    // The last open entry: 101 + 10 makes 111 stars, and only now is the event retired and the
    // offer asked to close.
    Claim(1);
    EXPECT_EQ(Stars(), 111);
    EXPECT_GT(_closes, 0);
    EXPECT_TRUE(state->IsRetired("spring"));
    // The milestone is m1 because it was claimed last, not because of its place. The tier is
    // recorded only when the event is complete.
    EXPECT_EQ(Json::Write(state->GetEventRequestParameters("spring")),
              R"({"completedTierId":"t1","completedMilestoneId":"m1"})");
    // The offer stays open, so its entries must follow the cleared claims without another Open.
    state->ClearRetired();
    EXPECT_EQ(States(), "ooo") << "The event has begun anew.";
    Claim(2);
    // Only one entry is claimed in this run, so the reset has to work for an unfinished event,
    // too.
    state->ResetEvent("spring");
    EXPECT_EQ(States(), "ooo") << "This is its next run.";
}

TEST_F(OfferTests, APriceInPartsIsPaidAsAWhole) {
    // 99 coins cover each part but not their sum of 100. If the parts were spent in turn, 39 coins
    // would be left after the first.
    SetCoins(99);
    Open();
    Claim(0);
    EXPECT_EQ(_shop.Balance(SkuId::Coins), 99);
    EXPECT_EQ(Stars(), 0);
    // SimpleProgression doesn't look at prices, so the entry stays claimable although the coins
    // don't suffice.
    EXPECT_EQ(States(), "ooo");
}

TEST_F(OfferTests, WhatCouldNotBeStoredCanBeClaimedAgain) {
    Open();
    _shop.Customer->IsStorageFull = true;
    Claim(1);
    // The claim and the stars must be undone together: a claim left behind would cost the player
    // his reward, and stars left behind could be had twice.
    EXPECT_EQ(States(), "ooo");
    EXPECT_EQ(Stars(), 0);
    EXPECT_EQ(_shop.Pending(SkuId::Stars), 0);
    _shop.Customer->IsStorageFull = false;
    Claim(1);
    EXPECT_EQ(States(), "oxo");
    EXPECT_EQ(Stars(), 10);
}

TEST_F(OfferTests, OneOpensAllOthers) {
    SetCoins(99);
    Open(&OnePlusXProgression);
    // One coin is missing, so even the first entry is locked, and a claim of a locked entry pays
    // nothing.
    EXPECT_EQ(States(), "---");
    Claim(1);
    EXPECT_EQ(Stars(), 0);
    SetCoins(100);
    // The test doesn't call Reevaluate: the changed balance does, through the offer's
    // subscription.
    EXPECT_EQ(States(), "o--");
    Claim(0);
    // The others open although the coins are spent, since prices play no part after the first
    // claim.
    EXPECT_EQ(States(), "xoo");
}

// The game was closed while the player paid, and the recovery hands out the rewards.
TEST_F(OfferTests, APurchaseThatArrivesLaterCountsAsClaimed) {
    // Another event has a configuration that makes no sense.
    const auto configuration = _shop.Resolve<OvraOfferFeatureConfiguration>();
    // Copied by value, because the configuration is emptied next.
    const FeatureConfigurationEntryData spring = *configuration->GetEntry("spring");
    configuration->ClearData();
    // This entry has no data, so Convert throws for it. The search must report it and go on to
    // "spring".
    configuration->ApplyLocal({});
    configuration->ApplyConfiguration(spring);
    Open();
    _shop.Resolve<OfferClaims>()->OnPurchaseRecovered("chest", 77);
    EXPECT_EQ(States(), "oxo");
    // The only entry sold as "chest" is claimed by now, so this finds none, and neither does the
    // unknown product after it.
    _shop.Resolve<OfferClaims>()->OnPurchaseRecovered("chest", 78);
    _shop.Resolve<OfferClaims>()->OnPurchaseRecovered("another", 79);
    EXPECT_EQ(States(), "oxo");
    EXPECT_EQ(TestGame::TakeErrors().size(), 3u) << "The other event, each time.";
    // Together with the recovered entry 1, these two complete the event.
    Claim(0);
    Claim(2);
    EXPECT_TRUE(_shop.Resolve<OvraOfferFeatureState>()->IsRetired("spring"));
}

TEST_F(OfferTests, TapsWhileItIsPaidAndAfterItsEndChangeNothing) {
    Open();
    // Keeps the purchase open until it is completed below, so that the second tap comes while the
    // first is still being paid.
    _shop.Customer->Paying = {};
    _shop.Customer->TakeSeen();
    Claim(1);
    Claim(1);
    EXPECT_THAT(_shop.Customer->TakeSeen(), ElementsAre("pays chest"));
    _shop.Customer->Paying.TryComplete();
    EXPECT_EQ(Stars(), 10);
    _offer->NotifyExpired();
    // This entry is free and unclaimed, so only the expiry can keep it from being paid.
    Claim(2);
    EXPECT_EQ(Stars(), 10);
}

TEST_F(OfferTests, APlaceMayShowTheEntriesInTurn) {
    Open();
    const auto canvas = SceneObject::Create("Canvas");
    const auto engine = _scope->Create<TurnsController>();
    // Initialize places the entry under View(), so the view has to be set before.
    engine->SetView(canvas->Add<SimpleOfferView>());
    engine->Initialize();
    const auto price = canvas->FindInChildren<PriceButtonView>();
    EXPECT_EQ(price->GetText()->Text, "100");
    price->Clicked().Raise();
    EXPECT_EQ(Stars(), 1);
    // The place shows entry 1 now. NoPrices has no price for its product, yet the button must stay
    // usable.
    EXPECT_EQ(price->GetText()->Text, "$0.00");
    EXPECT_TRUE(price->GetButton()->Interactable);
    _shop.Customer->Claiming.TryComplete(nullptr);
    price->Clicked().Raise();
    EXPECT_EQ(Stars(), 11);
    EXPECT_EQ(price->GetText()->Text, Localization::Text("Common", "common.free"));
    engine->Dispose();
}

TEST(OfferConverterTests, RefusesWhatIsNoOffer) {
    const auto convert = [](const char* json, const char* feature = "ovra_offer") {
        FeatureConfigurationEntryData entry{.FeatureKey = feature};
        // An empty text makes an entry without data.
        if (*json) {
            entry.Data = std::make_shared<const OvraClientConfigurationDataModel>(
                Json::Read<OvraClientConfigurationDataModel>(json));
        }
        return OfferConverter::Convert(entry);
    };
    // The least that is accepted: one tier with one milestone, itself empty.
    constexpr auto offer = R"({"tiers": [{"milestones": [{}]}]})";
    EXPECT_EQ(convert(offer).Entries.size(), 1u);
    EXPECT_THROW(convert(offer, "momentum"), ArgumentError);
    // In turn: no data, no tiers, a first tier without milestones although the second has one, and
    // an unknown cost type.
    for (const auto* odd : {"", "{}", R"({"tiers": [{"milestones": []}, {"milestones": [{}]}]})",
                            R"({"tiers": [{"milestones": [{"costOptions": [{"type": 7}]}]}]})"}) {
        EXPECT_THROW(convert(odd), ArgumentError) << odd;
    }
}

TEST(OfferProgressionTests, OneAfterTheOtherRoundAndRound) {
    // Owns and has claimed nothing: the sequential rule goes by position, and the entries here
    // have no price.
    struct Player final : IPlayerState {
        bool IsClaimed(const OfferEntry&) const override { return false; }
        int GetBalance(SkuId) const override { return 0; }
    };
    std::vector<OfferEntry> entries(3);
    // Position 2 is next. Positions 3 and 4 are entries 0 and 1 of the following round, so they
    // are locked, not claimed.
    SequentialProgression::RecomputeWindow(entries, {2, 3, 4}, 2, Player());
    EXPECT_EQ(entries[2].State, OfferEntryState::Claimable);
    EXPECT_EQ(entries[0].State, OfferEntryState::Locked);
    EXPECT_EQ(entries[1].State, OfferEntryState::Locked);
}

}  // namespace Kavo::Features::Monetization
