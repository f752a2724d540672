#pragma once

#include "Kavo/Core/UI/Transitions/TransitionView.h"

namespace Kavo::Core {

// Stands on a TransitionView that is a part of a sequence.
class TransitionItem : public Component {
public:
    bool ShouldWaitForComplete = false;
    float DelaySeconds = 0;  // until the next item, unless that waits for this one

private:
    BOOST_DESCRIBE_CLASS(TransitionItem, (Component), (ShouldWaitForComplete, DelaySeconds), (), ())
};

// Shows the views below it that have a TransitionItem, one after the other. Ends quietly when it is cancelled.
class UiConstructionSequenceView : public Component {
public:
    float StartDelay = 0;

    Task<> ConstructAsync(CancellationToken token);

private:
    BOOST_DESCRIBE_CLASS(UiConstructionSequenceView, (Component), (StartDelay), (), ())
};

}  // namespace Kavo::Core
