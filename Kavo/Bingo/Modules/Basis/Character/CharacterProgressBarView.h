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
    // With a flash; when that is cut short, the dot is what it was to become.
    Task<> BlinkAsync(bool isOn, CancellationToken token);

private:
    void Settle();

    Handle<Shape> _on;
    Handle<Shape> _highlight;
    bool _isOn = false;
    Tween _blink;

    BOOST_DESCRIBE_CLASS(CharacterChargerDotView, (Component), (), (), (_on, _highlight))
};

// How far the character is charged, by which column, and what it will bring.
class CharacterProgressBarView : public Component {
public:
    Handle<RectTransform> RewardOrigin() const { return &_reward->OwnTransform(); }
    Handle<RectTransform> LetterTransform() const { return &_letter->OwnTransform(); }
    // Empty again. More steps than it has dots are not seen.
    void Initialize(int steps, const std::string& letter);
    // Nothing is shown for what this version doesn't know.
    void SetReward(const std::optional<SkuItemDataModel>& reward);
    // A full bar lights up first, and then shows what the next cycle has already. Cuts short what it showed before.
    void SetProgress(int progress, bool isCompleted, const CancellationToken& token);
    // To a mark that has landed.
    void ReactToHit();
    Task<> PlayRewardReleaseAsync(SkuItemDataModel reward, CancellationToken token);
    // A charge of a power-up comes from beside the bar, to the next dot. One that is still on its way lands at once.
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
