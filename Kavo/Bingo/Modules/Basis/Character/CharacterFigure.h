#pragma once

#include "Base/Random.h"
#include "Engine/Animation/StateAnimator.h"

namespace Kavo::Bingo::Character {

enum class CharacterAnimationState : std::int32_t {
    Idle,
    Cheerful,
    Thrilled,
    Happy,
    Satisfied,
    Disappointed,
    Optimistic,
    Excited,
    LookLeft,
    LookBottom,
    Intro,
    Delighted,
};
BOOST_DESCRIBE_ENUM(CharacterAnimationState, Idle, Cheerful, Thrilled, Happy, Satisfied, Disappointed, Optimistic,
                    Excited, LookLeft, LookBottom, Intro, Delighted)

// A character that shows what it feels. All characters are built of the same parts and share one graph, whose triggers
// are called like the states.
class CharacterFigure : public Component {
public:
    // Shows Satisfied and Disappointed only after SetOptimistic(true).
    void Show(CharacterAnimationState state);
    void SetOptimistic(bool isOptimistic);
    void SetExcited(bool isExcited) { _animator->SetValue("isExcited", isExcited); }
    // A lively character does something now and then while it idles.
    void SetLively(bool isLively) { _isLively = isLively; }
    // Begins anew, as if the character had just come.
    void Restart();

    void OnCreated() override;

private:
    void OnStateEntered(const std::string& state);
    void OnStateUpdated(const std::string& state);

    Handle<StateAnimator> _animator;
    // The triggers of what a lively character does while it idles, and the shortest and longest wait before it.
    std::vector<std::string> _pastimes;
    Vector2 _idleSeconds{4, 8};

    bool _isOptimistic = false;
    bool _isLively = false;
    std::optional<double> _nextPastimeAt;
    std::string _lastPastime;
    Random _random;
    Subscription _stateEntered;
    Subscription _stateUpdated;

    BOOST_DESCRIBE_CLASS(CharacterFigure, (Component), (), (), (_animator, _pastimes, _idleSeconds))
};

}  // namespace Kavo::Bingo::Character
