/*
 * Picks one of four transitions at random for a change of screen, and passes on the screen and the
 * wish for an immediate show unchanged.
 */
#include "Kavo/Core/Navigation/TransitionAnimations.h"

#include "Base/Random.h"

namespace Kavo::Core {

TransitionShowAnimation TransitionShowAnimation::AnyTo(Core::Screen screen, bool showImmediately) {
    static constexpr std::array usual{TransitionType::Iris, TransitionType::IrisRaster, TransitionType::Raster,
                                      TransitionType::Diagonals};
    auto index = static_cast<std::size_t>(Random().Next(std::ssize(usual)));
    return {usual[index], screen, showImmediately};
}

}  // namespace Kavo::Core
