#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Image.h"

namespace Kavo::Bingo::SearchIt {

// A thing below the cells of a card. It is there as soon as one of them is daubed.
class SearchItItemView : public Component {
public:
    void SetWorldPosition(Vector3 position) { OwnTransform().SetPosition(position); }
    void Show() { Owner().SetActive(true); }
    // Fades, unless it was never seen.
    void Hide();
    // Pops up before everything else, and is gone.
    Task<> PlayRevealAnimationAsync(CancellationToken token);

    void OnCreated() override;

private:
    Tween _hiding;

    BOOST_DESCRIBE_CLASS(SearchItItemView, (Component), (), (), ())
};

}  // namespace Kavo::Bingo::SearchIt
