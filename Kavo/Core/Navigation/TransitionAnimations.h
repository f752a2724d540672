#pragma once

#include "Kavo/Core/Navigation/ScreenNavigationEvent.h"

namespace Kavo::Core {

// The view of each type is Resources/Transitions/<name>.
enum class TransitionType : std::int32_t {
    WhiteSplash,
    Iris,
    IrisBlack,
    IrisRaster,
    Raster,
    Pixels,
    Verticals,
    Diagonals,
    WhiteSplashLegacy,
    Alpha,
    RoomBingoPattern,
};
BOOST_DESCRIBE_ENUM(TransitionType, WhiteSplash, Iris, IrisBlack, IrisRaster, Raster, Pixels, Verticals, Diagonals,
                    WhiteSplashLegacy, Alpha, RoomBingoPattern)

// Asks the animation mediator to cover the screen before another one is shown. TransitionHideAnimation asks it to
// uncover the screen once the new one is ready.
struct TransitionShowAnimation {
    Core::TransitionType TransitionType;
    Core::Screen Screen;
    bool ShowImmediately = false;

    // One of the usual transitions, at random.
    static TransitionShowAnimation AnyTo(Core::Screen screen, bool showImmediately = false);
};
struct TransitionHideAnimation {};

}  // namespace Kavo::Core
