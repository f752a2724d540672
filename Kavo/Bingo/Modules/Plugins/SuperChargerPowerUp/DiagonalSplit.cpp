#include "Kavo/Bingo/Modules/Plugins/SuperChargerPowerUp/DiagonalSplit.h"

namespace Kavo::Bingo::SuperChargerPowerUp {

DiagonalHalves SplitDiagonally(const Pixels& whole) {
    const Pixels empty{whole.Width, whole.Height, std::vector<std::uint8_t>(whole.Rgba.size())};
    DiagonalHalves halves{empty, empty};
    for (int row = 0; row < whole.Height; row++) {
        for (int column = 0; column < whole.Width; column++) {
            // Compares the middle of the pixel with the diagonal. Both sides are doubled, to stay with whole numbers.
            const bool isBelow = (2 * row + 1) * whole.Width > (2 * column + 1) * whole.Height;
            auto& half = isBelow ? halves.LowerLeft : halves.UpperRight;
            const auto at = (static_cast<std::ptrdiff_t>(row) * whole.Width + column) * 4;
            std::copy_n(whole.Rgba.begin() + at, 4, half.Rgba.begin() + at);
        }
    }
    return halves;
}

}  // namespace Kavo::Bingo::SuperChargerPowerUp
