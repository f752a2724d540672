#pragma once

#include "App/AppScene.h"
#include "App/Cards/CardsTable.h"

namespace App {

// The cards module to play with, until there is a round around it: `./play --scene Cards`. A tap on a button deals
// anew.
class CardsScene : public AppScene {
public:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void Deal(std::size_t cardCount);
    Task<> DealAsync(std::size_t cardCount, CancellationToken token);

    Handle<CardsTable> _table;
    CancellationSource _dealing;
    Subscription _dealTwo;
    Subscription _dealFour;

    BOOST_DESCRIBE_CLASS(CardsScene, (AppScene), (), (), (_table))
};

}  // namespace App
