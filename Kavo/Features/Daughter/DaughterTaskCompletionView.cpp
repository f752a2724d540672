/*
 * Plays a randomly chosen celebration at a randomly chosen place. PlayCompletionAsync() activates
 * the object, draws a clip and one of its positions, has Place() move the animation's root there,
 * and waits for the clip. Place() needs the reference resolution, so the constrain has to be set
 * before.
 */
#include "Kavo/Features/Daughter/DaughterTaskCompletionView.h"

#include "Kavo/Core/Utility/Effects.h"

namespace Kavo::Features::Daughter {

COMPONENT(DaughterTaskCompletionView);

Task<> DaughterTaskCompletionView::PlayCompletionAsync(CancellationToken token) {
    if (_clipVariants.empty()) {
        throw InvalidOperationError("The daughter knows no celebration.");
    }
    Owner().SetActive(true);
    const auto& variant = _clipVariants[static_cast<std::size_t>(_random.Next(static_cast<int>(_clipVariants.size())))];
    // The default position is as likely as each of the additional ones.
    const auto choice = _random.Next(static_cast<int>(variant.AdditionalPositionOptions.size()) + 1);
    if (choice == 0) {
        Place(variant.DefaultPosition, false);
    } else {
        // Choice 0 was the default, so choice 1 is the first additional position.
        const auto& other = variant.AdditionalPositionOptions[static_cast<std::size_t>(choice - 1)];
        Place(other.Position, other.CanBeInverted && _random.NextFloat(0, 1) < 0.5f);
    }
    co_await PlayClipAsync(_animation, variant.Clip, 1, 0, token);
}

void DaughterTaskCompletionView::Place(const PositionOption& option, bool isMirrored) {
    const auto side = isMirrored ? -1.0f : 1.0f;
    const auto [x, y] = option.NormalizedPosition;
    const auto size = _aspectRatioConstrain->ReferenceResolution();
    // X is counted from the right edge, Y from the middle. At a width of 1000, x = 0.5 gives -250,
    // and mirrored -750.
    _animationRoot->SetLocalPosition({(x * side - 1) * size.X / 2, y * size.Y / 2, LocalZPosition});
    _animationRoot->SetLocalEuler({0, 0, option.RotationZDegrees * side});
    auto scale = _animationRoot->LocalScale();
    // The scale may still be negative from an earlier mirrored celebration; without the absolute
    // value, mirroring again would turn it back.
    scale.X = std::abs(scale.X) * side;
    _animationRoot->SetLocalScale(scale);
}

}  // namespace Kavo::Features::Daughter
