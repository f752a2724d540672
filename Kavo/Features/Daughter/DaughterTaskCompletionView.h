#pragma once

#include "Base/Random.h"
#include "Engine/Animation/ClipPlayer.h"
#include "Kavo/Core/UI/Layout/AspectRatioConstrain.h"

namespace Kavo::Features::Daughter {

// The daughter, a character of the game, celebrates what the player has done.
class IDaughterTaskCompletionView {
public:
    virtual ~IDaughterTaskCompletionView() = default;
    // Has to be called before the first celebration.
    virtual void SetAspectRatioConstrain(Ref<IAspectRatioConstrain> aspectRatioConstrain) = 0;
    virtual void SetActive(bool isActive) = 0;
    // Plays one of several celebrations, at one of several places. The daughter stays until SetActive(false).
    virtual Task<> PlayCompletionAsync(CancellationToken token) = 0;
};

class DaughterTaskCompletionView : public Component, public IDaughterTaskCompletionView {
public:
    static constexpr float LocalZPosition = -900;

    // Positions go from -1 (left, bottom) to 1 (right, top).
    struct PositionOption {
        Vector2 NormalizedPosition;
        float RotationZDegrees = 0;
    };
    struct AdditionalPositionOption {
        PositionOption Position;
        bool CanBeInverted = false;  // whether it is mirrored to the other side of the screen half of the time
    };
    struct ClipVariant {
        std::string Clip;
        PositionOption DefaultPosition;
        std::vector<AdditionalPositionOption> AdditionalPositionOptions;
    };

    void SetAspectRatioConstrain(Ref<IAspectRatioConstrain> aspectRatioConstrain) override {
        _aspectRatioConstrain = std::move(aspectRatioConstrain);
    }
    void SetActive(bool isActive) override { Owner().SetActive(isActive); }
    Task<> PlayCompletionAsync(CancellationToken token) override;

private:
    void Place(const PositionOption& option, bool isMirrored);

    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _animationRoot;
    std::vector<ClipVariant> _clipVariants;
    Ref<IAspectRatioConstrain> _aspectRatioConstrain;
    Random _random;

    BOOST_DESCRIBE_CLASS(DaughterTaskCompletionView, (Component), (), (), (_animation, _animationRoot, _clipVariants))
};
BOOST_DESCRIBE_STRUCT(DaughterTaskCompletionView::PositionOption, (), (NormalizedPosition, RotationZDegrees))
BOOST_DESCRIBE_STRUCT(DaughterTaskCompletionView::AdditionalPositionOption, (), (Position, CanBeInverted))
BOOST_DESCRIBE_STRUCT(DaughterTaskCompletionView::ClipVariant, (), (Clip, DefaultPosition, AdditionalPositionOptions))

}  // namespace Kavo::Features::Daughter
