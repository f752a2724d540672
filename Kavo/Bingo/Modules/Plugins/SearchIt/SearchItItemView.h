#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Image.h"

namespace Kavo::Bingo::SearchIt {

// A thing below some cells of a card. It can be seen as soon as one of them is daubed.
class SearchItItemView : public Component {
public:
    void SetWorldPosition(Vector3 position) { OwnTransform().SetPosition(position); }
    void Show() { Owner().SetActive(true); }
    // Fades the thing out, unless it isn't visible.
    void Hide();
    // The thing pops up in front of all others, and disappears.
    Task<> PlayRevealAnimationAsync(CancellationToken token);

    void OnCreated() override;

private:
    Tween _hiding;

    BOOST_DESCRIBE_CLASS(SearchItItemView, (Component), (), (), ())
};

}  // namespace Kavo::Bingo::SearchIt
