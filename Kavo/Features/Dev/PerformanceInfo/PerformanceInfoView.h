#pragma once

#include "Engine/Drawing/Renderer.h"
#include "Engine/Host/MemoryUse.h"
#include "Engine/UI/Label.h"

namespace Kavo::Features::Dev {

enum class PerformanceInfoMode : std::int32_t { Off, FpsOnly, Advanced };
BOOST_DESCRIBE_ENUM(PerformanceInfoMode, Off, FpsOnly, Advanced)

// Measures the frames per second over at least a tenth of a second.
class FpsSampler {
public:
    static constexpr double UpdateIntervalSeconds = 0.1;

    // Has to be called once a frame. Returns the rate when the time to measure is over, otherwise nothing.
    std::optional<int> Add(double frameSeconds);

private:
    int _frameCount = 0;
    double _elapsedSeconds = 0;
};

struct PerformanceCounters {
    std::optional<DrawCounts> Drawn = Renderer::LastShown();
    MemoryUse Memory = MemoryUse::Now();
};

// Shows how fast the game runs, in a corner above everything. It outlives restarts of the app.
class PerformanceInfoView : public Component {
public:
    static PerformanceInfoMode Mode();
    static void SetMode(PerformanceInfoMode mode);
    static void CycleMode();

    static std::string Describe(int fps);
    static std::string Describe(const PerformanceCounters& counters);

    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override;

private:
    void Show(int fps);

    Handle<Label> _text;
    PerformanceInfoMode _mode = PerformanceInfoMode::FpsOnly;
    FpsSampler _sampler;

    BOOST_DESCRIBE_CLASS(PerformanceInfoView, (Component), (), (), (_text))
};

}  // namespace Kavo::Features::Dev
