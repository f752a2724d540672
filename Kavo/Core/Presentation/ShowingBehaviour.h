#pragma once

namespace Kavo::Core {

// The dark overlay behind a popup. It catches taps, also when it can hardly be seen.
struct Backdrop {
    float Alpha;
    float FadeSeconds;

    static const Backdrop Dim;
    static const Backdrop Transparent;
};
inline constexpr Backdrop Backdrop::Dim{1, 0.2f};
inline constexpr Backdrop Backdrop::Transparent{0.01f, 0.2f};

enum class ShowingMode : std::int32_t {
    SuspendActive,  // hides the popups under it; asked for again, it comes to the front
    OnTop,          // leaves the popups under it, and is always a new one
    WhenIdle,       // waits until the app is idle, the highest priority first
};
BOOST_DESCRIBE_ENUM(ShowingMode, SuspendActive, OnTop, WhenIdle)

// How a popup is shown.
struct ShowingBehaviour {
    std::optional<Core::Backdrop> Backdrop = Core::Backdrop::Dim;
    bool HideActiveScreen = true;
    ShowingMode Mode = ShowingMode::SuspendActive;
    int Priority = 100;         // of those that wait: PresentationPriority in Kavo/Core/Utility/AsyncProcessingQueue.h
    bool MayCoverPage = false;  // of those that wait: the others also wait until the player is back from a page

    static ShowingBehaviour OnTop() { return {.Mode = ShowingMode::OnTop}; }
    // A popup over its parent, whose backdrop it shares.
    static ShowingBehaviour Child() { return {.Backdrop = std::nullopt, .Mode = ShowingMode::OnTop}; }
    static ShowingBehaviour Alert() { return {.HideActiveScreen = false, .Mode = ShowingMode::OnTop}; }
    static ShowingBehaviour Layer() {
        return {.Backdrop = std::nullopt, .HideActiveScreen = false, .Mode = ShowingMode::OnTop};
    }
    static ShowingBehaviour WhenIdle(int priority) { return {.Mode = ShowingMode::WhenIdle, .Priority = priority}; }
    // For what the player waits for on a page, too, such as the store.
    static ShowingBehaviour WhenIdleOrOnPage(int priority) {
        return {.Mode = ShowingMode::WhenIdle, .Priority = priority, .MayCoverPage = true};
    }
};

}  // namespace Kavo::Core
