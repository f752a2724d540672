#pragma once

#include "App/Cards/CardsTable.h"

namespace App {

// The cards module to play with, until there is a round around it: `./play --scene Cards`. A tap on a button deals
// anew.
class CardsScene : public Component {
public:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    class Tree;

    void Deal(std::size_t cardCount);
    Task<> DealAsync(std::size_t cardCount, CancellationToken token);
    void OnDealFailed(std::exception_ptr error);

    Handle<CardsTable> _table;
    Ref<Resolver> _scope;
    Ref<Tree> _tree;
    CancellationSource _dealing;
    Subscription _dealTwo;
    Subscription _dealFour;

    BOOST_DESCRIBE_CLASS(CardsScene, (Component), (), (), (_table))
};

}  // namespace App
