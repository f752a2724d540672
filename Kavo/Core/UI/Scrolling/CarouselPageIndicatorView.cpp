/*
 * Shows the scroll position as a row of dots, where the two dots nearest to it share the
 * highlight. Setup must come before SetPosition, as it replaces the dots.
 */
#include "Kavo/Core/UI/Scrolling/CarouselPageIndicatorView.h"

#include "Engine/UI/Layouts.h"

namespace Kavo::Core {

COMPONENT(CarouselPageDotView);
COMPONENT(CarouselPageIndicatorView);

void CarouselPageDotView::SetWidthProgress(float progress) {
    progress = std::clamp(progress, 0.0f, 1.0f);
    Get<LayoutElement>()->PreferredWidth = Lerp(MinWidth, MaxWidth, progress);
    Selected->Alpha = progress;
}

void CarouselPageIndicatorView::Setup(int itemCount) {
    Owner().SetActive(itemCount > 1);
    for (const auto& dot : std::exchange(_dots, {})) {
        if (dot) {
            Destroy(&dot->Owner());
        }
    }
    for (int i = 0; i < itemCount; ++i) {
        _dots.push_back(Instantiate(_dot, &Owner()));
    }
}

void CarouselPageIndicatorView::SetPosition(float normalizedX) {
    auto last = static_cast<float>(_dots.size()) - 1;
    float position = std::clamp(normalizedX, 0.0f, 1.0f) * last;
    float page = 0;
    for (const auto& dot : _dots) {
        // With five dots, 0.625 gives position 2.5: dots 2 and 3 get 0.5 each, the others are
        // clamped to 0.
        dot->SetWidthProgress(1 - std::abs(position - page));
        ++page;
    }
}

}  // namespace Kavo::Core
