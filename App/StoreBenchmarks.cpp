/*
 * Measures one frame of the store page while its list is moving. The fixture starts a game, puts
 * in a store configuration of its own, opens the page and keeps the scroll view; from then on each
 * measured pass moves the list once and runs one frame. The set-up stands before the timed loop,
 * so building the page doesn't count.
 */
#include <benchmark/benchmark.h>

#include "App/Testing/StartedGame.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/Lobby/Pages/PagesRootController.h"
#include "Kavo/Features/Store/StoreControllers.h"
#include "Kavo/Features/Store/StoreFeature.h"
#include "Kavo/Features/Store/Views/StorePopupView.h"

namespace App {
namespace {

using namespace Kavo::Features;
using Kavo::Core::SkuId;

// Scrolls a store with offers, coins and power-ups, 40 cards in all, up and down. With each move the store looks for
// power-ups in sight and for the section at the top.
class ScrolledStore : public StartedGame {
public:
    ScrolledStore() : StartedGame({}) {
        Store::StoreSectionsDataModel sections;
        for (int i = 0; i < 4; i++) {
            sections.Offers.push_back({MakeItem("offer", i, SkuId::Coins)});
        }
        sections.Singles = {{"store.coins"}, {"store.power-ups"}};
        // 4 offers and 2 * 18 items make the 40 cards. The rewards grow from 10 to 180 with the
        // number.
        for (int i = 0; i < 18; i++) {
            sections.Singles[0].Items.push_back(MakeItem("coins", i, SkuId::Coins));
            sections.Singles[1].Items.push_back(MakeItem("bombs", i, SkuId::PowerUpBomb));
        }
        const auto scope = _commands->Current();
        scope->Resolve<Store::StoreFeatureConfiguration>()->ApplyLocal({.Sections = std::move(sections)});
        Forget(scope->Resolve<Lobby::IShowPageCommand>()->ShowAsync<Store::StorePageScopedController>());
        // The page has to be up before its scroll view can be found by path.
        _loop.Step(2);
        _scroll = _world->Find("kavo-ui-popup-store/Safe/_body/_scroll")->Get<ScrollView>();
    }

    void RunFrame() {
        // With steps of 0.01 one way takes about a hundred frames. An overshoot is no longer than
        // a step, so the next move leads back into the range and the direction doesn't flip twice.
        _position += _step;
        if (_position <= 0 || _position >= 1) {
            _step = -_step;
        }
        _scroll->SetNormalizedPosition({0, _position});
        _loop.RunFrame(1.0 / 60);
    }
    void RunFrameAtRest() { _loop.RunFrame(1.0 / 60); }

private:
    static Store::StoreItemDataModel MakeItem(const std::string& name, int number, SkuId skuId) {
        return {.Id = name + std::to_string(number),
                .Rewards = {Kavo::Core::SkuExtensions::Create(skuId, 10 * (number + 1))},
                .Cost = {.Type = Store::StoreCostType::Coins, .PriceValue = 100}};
    }

    Handle<ScrollView> _scroll;
    float _position = 1;
    float _step = -0.01f;
};

// A frame takes under 0.3 ms.
void ScrollStore(benchmark::State& state) {
    ScrolledStore store;
    for (auto _ : state) {
        store.RunFrame();
    }
}
BENCHMARK(ScrollStore)->Iterations(1000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace App
