#pragma once

namespace Kavo::Features::SkuSystem {

enum class RewardPanelLayoutMode : std::int32_t { Row, FlexibleGrid };
BOOST_DESCRIBE_ENUM(RewardPanelLayoutMode, Row, FlexibleGrid)

// How a panel arranges its items. Scales refer to the size that a view is authored with; the first reward may stand out
// as the prime one. Items shrink towards their smallest scale only if ScaleDownEnabled.
struct RewardLayoutSettings {
    bool ShowAmountText = true;
    bool ShowSeparators = true;
    RewardPanelLayoutMode LayoutMode = RewardPanelLayoutMode::Row;
    float Spacing = 20;  // between items, rows, and the prime reward and the rest
    int MaxRows = 0;     // of a grid; 0 for any
    bool ScaleDownEnabled = false;
    float ItemScale = 1;
    float ItemScaleMin = 0.75f;
    float PrimeScale = 2;
    float PrimeScaleMin = 1;
    float SeparatorScale = 1;
    float TimeBetweenItemAnimations = 0.2f;  // in seconds, when the items pop in
};
BOOST_DESCRIBE_STRUCT(RewardLayoutSettings, (),
                      (ShowAmountText, ShowSeparators, LayoutMode, Spacing, MaxRows, ScaleDownEnabled, ItemScale,
                       ItemScaleMin, PrimeScale, PrimeScaleMin, SeparatorScale, TimeBetweenItemAnimations))

// Works out where everything in a reward panel goes.
namespace RewardPanelLayoutEngine {

struct LayoutRequest {
    RewardLayoutSettings Settings;
    bool HasPrime = false;
    int ItemCount = 0;  // without the prime reward
    Vector2 ItemNaturalSize;
    Vector2 SeparatorNaturalSize;
    Vector2 ContainerSize;
    // The size of a container for the prime reward alone. Without one, that reward stands above the items.
    std::optional<Vector2> PrimeContainerSize;
    Vector2 PrimeNaturalSize;  // 0 for the size of an item
};

// The position is that of the centre, counted from the container's centre, to the right and up.
struct Placement {
    Vector2 Position;
    Vector2 Size;
    bool operator==(const Placement&) const = default;
};

struct LayoutResult {
    std::optional<Placement> Prime;
    std::vector<Placement> Items;
    std::vector<Placement> Separators;
    int ColumnsPerRow = 0;
};

LayoutResult Compute(const LayoutRequest& request);

}  // namespace RewardPanelLayoutEngine

}  // namespace Kavo::Features::SkuSystem
