/*
 * Shows the frame rate and, in the advanced mode, drawing and memory counters. The static methods
 * find the view through the Running list, which it joins when enabled and leaves when disabled;
 * the mode lives in the view, so having none means Off. Each update feeds the sampler, and the
 * text is rewritten when that yields a rate, when the mode changes or when the view is enabled.
 */
#include "Kavo/Features/Dev/PerformanceInfo/PerformanceInfoView.h"

#include "Engine/Assets/Template.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/UI/Running.h"

namespace Kavo::Features::Dev {

COMPONENT(PerformanceInfoView);

// Gathers frames until the interval is full, then returns their mean rate and starts from zero.
// Four frames of 0.03 seconds give 4 / 0.12, so 33. A single frame longer than the interval is
// answered at once: 0.25 seconds give 4.
std::optional<int> FpsSampler::Add(double frameSeconds) {
    _frameCount++;
    _elapsedSeconds += frameSeconds;
    if (_elapsedSeconds < UpdateIntervalSeconds) {
        return std::nullopt;
    }
    const auto rate = RoundToInt(_frameCount / _elapsedSeconds);
    *this = {};
    return rate;
}

static PerformanceInfoView* Shown() {
    const auto& all = Running<PerformanceInfoView>::All();
    return all.empty() ? nullptr : all.front();
}

PerformanceInfoMode PerformanceInfoView::Mode() {
    const auto* shown = Shown();
    return shown ? shown->_mode : PerformanceInfoMode::Off;
}

void PerformanceInfoView::SetMode(PerformanceInfoMode mode) {
    auto* shown = Shown();
    if (mode == PerformanceInfoMode::Off) {
        if (shown) {
            auto& object = shown->Owner();
            // Deactivated first, so that the view leaves the Running list and Mode tells Off even
            // if the object is destroyed later.
            object.SetActive(false);
            Destroy(&object);
        }
        return;
    }
    if (!shown) {
        shown = Instantiate(Assets::Load<Template<PerformanceInfoView>>("Kavo/Features/Dev/PerformanceInfo"), nullptr)
                    .Get();
    }
    // The exchange stores the new mode and returns the old one, so setting the same mode again
    // doesn't reset the text. The rate shows as 0 until the sampler has its next one.
    if (std::exchange(shown->_mode, mode) != mode) {
        shown->Show(0);
    }
}

void PerformanceInfoView::CycleMode() {
    // The numbers run 0, 1, 2 and back to 0, so a mode added with a higher number is left out
    // until the 3 is raised.
    SetMode(static_cast<PerformanceInfoMode>((static_cast<int>(Mode()) + 1) % 3));
}

static std::string Line(std::string_view name, std::string_view value, std::string_view colour) {
    return Text::Format("<color=#E6EBF5>{0}:</color> <color=#{1}>{2}</color>", name, colour, value);
}

// Thousands are the largest unit: 2,500,000 gives "2500.0K".
static std::string Count(int number) {
    return number < 1000 ? Text::From(number) : Text::Fixed(number / 1000.0, 1) + "K";
}

// A gigabyte is 2^30 bytes here, so 1,610,612,736 bytes give "1.50 GB". Zero counts as not known.
static std::string Gigabytes(std::int64_t bytes) {
    constexpr double Gigabyte = 1 << 30;
    return bytes == 0 ? "N/A" : Text::Fixed(static_cast<double>(bytes) / Gigabyte, 2) + " GB";
}

std::string PerformanceInfoView::Describe(int fps) {
    return Line("FPS", Text::From(fps), fps >= 55 ? "00FF00" : fps >= 30 ? "FFEB04" : "FF0000");
}

std::string PerformanceInfoView::Describe(const PerformanceCounters& counters) {
    std::string text;
    const auto add = [&text](const char* name, const std::string& value) {
        // The break comes before each line, so that the whole text can be appended directly to the
        // line with the rate.
        text += "\n" + Line(name, value, "FFFFFF");
    };
    // The member pointer picks the count, which keeps the check for missing draw counts in one
    // place.
    const auto addCount = [&](const char* name, int DrawCounts::* count) {
        add(name, counters.Drawn ? Count((*counters.Drawn).*count) : "N/A");
    };
    addCount("Batches", &DrawCounts::Batches);
    addCount("Draw Calls", &DrawCounts::DrawCalls);
    addCount("SetPass", &DrawCounts::StateChanges);
    addCount("Triangles", &DrawCounts::Triangles);
    addCount("Vertices", &DrawCounts::Vertices);
    // The game has no garbage collector.
    add("GC Alloc", "N/A");
    add("Memory", Gigabytes(counters.Memory.Used) + " / " + Gigabytes(counters.Memory.Reserved));
    return text;
}

void PerformanceInfoView::Show(int fps) {
    // The counters are created only in the advanced mode, so the simple one doesn't pay for them.
    _text->Text = Describe(fps) + (_mode == PerformanceInfoMode::Advanced ? Describe(PerformanceCounters()) : "");
}

void PerformanceInfoView::OnEnabled() {
    Component::OnEnabled();
    // Listed after the base class is enabled and, in OnDisabled, removed before it is disabled.
    Running<PerformanceInfoView>::Add(this);
    Show(0);
}

void PerformanceInfoView::Update() {
    // Uses unscaled time, so that slowing or pausing the game's clock doesn't change the rate
    // shown.
    if (const auto fps = _sampler.Add(FrameClockOfProcess().UnscaledDelta())) {
        Show(*fps);
    }
}

void PerformanceInfoView::OnDisabled() {
    Running<PerformanceInfoView>::Remove(this);
    Component::OnDisabled();
}

}  // namespace Kavo::Features::Dev
