#pragma once

#include "Engine/Animation/Particles.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Shape.h"
#include "Kavo/Core/UI/Animation/MultiPointsPathTweener.h"
#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"
#include "Kavo/Features/SkuSystem/Views/SkuView.h"

namespace Kavo::Bingo::Character {

// One step of the bar.
class CharacterChargerDotView : public Component {
public:
    void Paint(Colour colour) { _on->Fill = colour; }
    bool IsOn() const { return _isOn; }
    void Set(bool isOn);
    // Switches the dot with a flash. If the flash is cut short, the dot has its new state at once.
    Task<> BlinkAsync(bool isOn, CancellationToken token);

private:
    void Settle();

    Handle<Shape> _on;
    Handle<Shape> _highlight;
    bool _isOn = false;
    Tween _blink;

    BOOST_DESCRIBE_CLASS(CharacterChargerDotView, (Component), (), (), (_on, _highlight))
};

// Shows how far the character is charged, by which column, and its next reward.
class CharacterProgressBarView : public Component {
public:
    Handle<RectTransform> RewardOrigin() const { return &_reward->OwnTransform(); }
    Handle<RectTransform> LetterTransform() const { return &_letter->OwnTransform(); }
    // Empties the bar and sets its number of steps. Steps beyond the number of dots aren't shown.
    void Initialize(int steps, const std::string& letter);
    // Hides the reward if this version doesn't know it.
    void SetReward(const std::optional<SkuItemDataModel>& reward);
    // If a cycle is complete, the whole bar lights up first, and then shows the progress in the next cycle. Cuts short
    // the animation of an earlier call.
    void SetProgress(int progress, bool isCompleted, const CancellationToken& token);
    // Shows that a mark has landed.
    void ReactToHit();
    Task<> PlayRewardReleaseAsync(SkuItemDataModel reward, CancellationToken token);
    // Lets the charge of a power-up fly from beside the bar to the next dot. Cuts short a charge that is still flying.
    Task<> PlayPowerUpChargeAsync(CancellationToken token);

private:
    Task<> ShowProgressAsync(std::size_t progress, CancellationToken token);
    Task<> ShowCompletionAsync(std::size_t remainder, CancellationToken token);
    void ShowLastStep(std::size_t progress) { _lastStep->SetActive(progress > 0 && progress + 1 == _steps); }

    std::vector<Handle<CharacterChargerDotView>> _dots;
    Handle<Label> _letter;
    Handle<Shape> _letterGround;
    Handle<Features::SkuSystem::SkuView> _reward;
    Handle<Features::SkuSystem::SkuReleaseFxView> _rewardRelease;
    Handle<ClipPlayer> _reaction;
    Handle<Particles> _letterHit;
    // Seen while a single step is missing.
    Handle<SceneObject> _lastStep;
    double _fullSeconds = 0.1;
    Handle<MultiPointsPathTweener> _chargePath;
    Handle<SceneObject> _charge;
    Handle<Particles> _dotHit;

    std::size_t _steps = 0;
    CancellationSource _progress;
    Tween _flight;

    BOOST_DESCRIBE_CLASS(CharacterProgressBarView, (Component), (), (),
                         (_dots, _letter, _letterGround, _reward, _rewardRelease, _reaction, _letterHit, _lastStep,
                          _fullSeconds, _chargePath, _charge, _dotHit))
};

}  // namespace Kavo::Bingo::Character
