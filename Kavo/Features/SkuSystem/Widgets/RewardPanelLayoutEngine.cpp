/*
 * Computes where the items of a reward, the separators between them and an optional prime reward
 * go, and how large they are. Compute measures the prime reward first, gives the items the space
 * that is left, lets Items choose columns and scale, and has PlaceItems turn these into positions.
 * Positions are centres, measured from the middle of the container, with Y growing upwards. At the
 * end, a prime reward without a container of its own is stacked on the items.
 */
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelLayoutEngine.h"

namespace Kavo::Features::SkuSystem::RewardPanelLayoutEngine {

namespace {

bool HasArea(Vector2 size) {
    return size.X > 0 && size.Y > 0;
}

// If `smallest` is above `largest`, the result is `smallest`.
float Clamp(float value, float smallest, float largest) {
    return std::max(std::min(value, largest), smallest);
}

// The scale at which so many items, and the gaps between them, fill a length. A length of 0 counts as endless, and
// gives `otherwise`.
float FitIn(float length, int count, float size, float spacing, float otherwise) {
    // Three items of 100 with gaps of 10 in a length of 320 give (320 - 20) / 300 = 1. If the gaps
    // alone are longer than the length, the result is negative, and the callers' lower limit has
    // to catch it.
    const auto gaps = static_cast<float>(std::max(count - 1, 0)) * spacing;
    return length > 0 ? (length - gaps) / (size * static_cast<float>(count)) : otherwise;
}

int RowsOf(int itemCount, int columns) {
    // Rounds up: 5 items in 2 columns need 3 rows. FindShape also uses it the other way round, to
    // get columns from rows.
    return (itemCount + columns - 1) / columns;
}

bool IsNearlySame(float a, float b) {
    // The tolerance is a millionth of the larger value, with a tiny floor so that two zeros count
    // as the same.
    const auto tolerance = std::max(std::max(std::abs(a), std::abs(b)) * 1e-6f, std::numeric_limits<float>::min() * 8);
    return std::abs(a - b) < tolerance;
}

struct Shape {
    int Columns = 1;
    float Scale = 0;
};

class Items {
public:
    Items(const LayoutRequest& request, Vector2 bounds)
        : _settings(request.Settings), _count(request.ItemCount), _size(request.ItemNaturalSize), _bounds(bounds) {}

    Shape FindShape() const {
        if (_settings.LayoutMode == RewardPanelLayoutMode::Row) {
            return {_count, ScaleFor(_count, 1, _settings.ItemScaleMin)};
        }
        if (_settings.MaxRows > 0) {
            // Uses no more rows than two items per row would need: 4 items with MaxRows 3 get 2
            // rows of 2, and 5 items with MaxRows 2 get columns of 3 and 2 items.
            const auto rows = std::min(_settings.MaxRows, RowsOf(_count, 2));
            const auto columns = RowsOf(_count, rows);
            return {columns, ScaleFor(columns, rows, _settings.ItemScaleMin)};
        }
        if (_settings.ScaleDownEnabled) {
            return FindLargest();
        }
        const auto width = _size.X * _settings.ItemScale + _settings.Spacing;
        // The last item in a row needs no gap after it, so one gap is added to the width: with
        // 320, items of 100 and gaps of 10, 330 / 110 gives 3 columns. Without a known width there
        // is one column.
        const auto fitting = _bounds.X > 0 && width > 0 ? std::floor((_bounds.X + _settings.Spacing) / width) : 1;
        return {std::max(RoundToInt(fitting), 1), _settings.ItemScale};
    }

private:
    float ScaleFor(int columns, int rows, float smallest) const {
        const auto largest = _settings.ItemScale;
        return _settings.ScaleDownEnabled
                   ? Clamp(std::min(FitIn(_bounds.X, columns, _size.X, _settings.Spacing, largest),
                                    FitIn(_bounds.Y, rows, _size.Y, _settings.Spacing, largest)),
                           smallest, largest)
                   : largest;
    }

    // Finds the shape in which the items are largest. Of several such shapes it takes the one nearest to a square, and
    // of those the widest.
    Shape FindLargest() const {
        Shape best;
        int bestDifference = std::numeric_limits<int>::max();
        for (int columns = 1; columns <= _count; columns++) {
            const auto rows = RowsOf(_count, columns);
            // The minimum scale is left out here and applied after the loop. Otherwise all shapes
            // below it would tie, and the squarest would win instead of the one that fits best.
            const auto scale = ScaleFor(columns, rows, 0);
            const auto difference = std::abs(columns - rows);
            // Columns only grow, so "<=" lets the wider of two equal shapes win: 2 items with
            // ample space end up side by side, not stacked. A scale of 0 ties with the initial
            // one, so a shape is chosen even if nothing fits.
            if (scale > best.Scale || (IsNearlySame(scale, best.Scale) && difference <= bestDifference)) {
                best = {columns, scale};
                bestDifference = difference;
            }
        }
        best.Scale = std::max(best.Scale, _settings.ItemScaleMin);
        return best;
    }

    // Refers to the request's settings, so an Items object must not outlive its request.
    const RewardLayoutSettings& _settings;
    int _count;
    Vector2 _size;
    Vector2 _bounds;
};

// Places the rows from top to bottom, each in the middle. Returns their height.
float PlaceItems(const LayoutRequest& request, const Shape& shape, LayoutResult& result) {
    const auto& settings = request.Settings;
    const auto size = request.ItemNaturalSize * shape.Scale;
    // Separators shrink along with the items: if these are at half of ItemScale, separators get
    // half of SeparatorScale.
    const auto separatorSize =
        request.SeparatorNaturalSize * (shape.Scale / settings.ItemScale * settings.SeparatorScale);
    const auto step = size + Vector2{settings.Spacing, settings.Spacing};
    const auto rows = RowsOf(request.ItemCount, shape.Columns);
    const auto height = static_cast<float>(rows) * step.Y - settings.Spacing;
    for (int i = 0; i < request.ItemCount; i++) {
        const auto row = i / shape.Columns;
        const auto column = i % shape.Columns;
        // The last row may be shorter, and is centred by its own count.
        const auto inRow = std::min(shape.Columns, request.ItemCount - row * shape.Columns);
        // Two items of 100 with a gap of 10 start at -105, so their centres are at -55 and 55. The
        // separator lands at 0, in the middle of the gap.
        const auto left = -(static_cast<float>(inRow) * step.X - settings.Spacing) / 2;
        const Vector2 centre{left + static_cast<float>(column) * step.X + size.X / 2,
                             height / 2 - static_cast<float>(row) * step.Y - size.Y / 2};
        result.Items.push_back({centre, size});
        if (settings.ShowSeparators && column < inRow - 1) {
            result.Separators.push_back({{centre.X + step.X / 2, centre.Y}, separatorSize});
        }
    }
    return height;
}

Vector2 PrimeSizeOf(const LayoutRequest& request, Vector2 naturalSize) {
    const auto& settings = request.Settings;
    // Without a container of its own, the prime reward is measured against the whole container, as
    // if there were no other items.
    const auto bounds = request.PrimeContainerSize.value_or(request.ContainerSize);
    const auto fit = std::min(FitIn(bounds.X, 1, naturalSize.X, 0, settings.PrimeScale),
                              FitIn(bounds.Y, 1, naturalSize.Y, 0, settings.PrimeScale));
    return naturalSize *
           (settings.ScaleDownEnabled ? Clamp(fit, settings.PrimeScaleMin, settings.PrimeScale) : settings.PrimeScale);
}

}  // namespace

LayoutResult Compute(const LayoutRequest& request) {
    const auto& settings = request.Settings;
    const auto primeNaturalSize =
        request.PrimeNaturalSize == Vector2() ? request.ItemNaturalSize : request.PrimeNaturalSize;
    // Parts without an area or a scale are dropped here, because the fitting and the separator
    // size divide by these values.
    const auto hasPrime = request.HasPrime && HasArea(primeNaturalSize) && settings.PrimeScale > 0;
    const auto hasItems = request.ItemCount > 0 && HasArea(request.ItemNaturalSize) && settings.ItemScale > 0;
    LayoutResult result;
    if (!hasPrime && !hasItems) {
        return result;
    }
    result.ColumnsPerRow = 1;

    const auto primeSize = hasPrime ? PrimeSizeOf(request, primeNaturalSize) : Vector2();
    const auto isStacked = hasPrime && !request.PrimeContainerSize;
    const auto gap = isStacked && hasItems ? settings.Spacing : 0;
    auto bounds = request.ContainerSize;
    if (isStacked) {
        // An unlimited height, given as 0, stays 0 and so remains unlimited for the items.
        bounds.Y = std::max(bounds.Y - primeSize.Y - gap, 0.0f);
    }

    float itemsHeight = 0;
    if (hasItems) {
        const auto shape = Items(request, bounds).FindShape();
        result.ColumnsPerRow = shape.Columns;
        itemsHeight = PlaceItems(request, shape, result);
    }
    if (hasPrime) {
        result.Prime = Placement{{}, primeSize};
    }
    // Puts the prime reward above the other items, and all of them in the middle.
    if (isStacked) {
        // With a prime height of 100, a gap of 10 and items 50 high, the stack is 160 high and its
        // top is at 80. The prime centre goes to 30, and the items move by -55, to fill -30 down
        // to -80.
        const auto top = (primeSize.Y + gap + itemsHeight) / 2;
        result.Prime->Position.Y = top - primeSize.Y / 2;
        for (auto* placements : {&result.Items, &result.Separators}) {
            for (auto& placement : *placements) {
                placement.Position.Y += top - primeSize.Y - gap - itemsHeight / 2;
            }
        }
    }
    return result;
}

}  // namespace Kavo::Features::SkuSystem::RewardPanelLayoutEngine
