/*
 * Stands in for the progress service with a public set, which a test can fill and read directly.
 * Changes go to the set alone: a test that needs ProgressUpdated raises it itself.
 */
#pragma once

#include "Kavo/Features/Ftue/IFtueProgressService.h"

namespace Kavo::Features::Ftue {

// A player's tutorials without a store.
class TestFtueProgress final : public Object, public IFtueProgressService {
public:
    Event<>& ProgressUpdated() override { return _updated; }
    // This set has no transparent comparator, so the view has to become a string for the search.
    bool IsStepCompleted(std::string_view stepKey) const override { return Completed.contains(std::string(stepKey)); }
    void CompleteStep(const std::string& stepKey) override { Completed.insert(stepKey); }
    void ResetStep(const std::string& stepKey) override { Completed.erase(stepKey); }
    void ResetAll() override { Completed.clear(); }

    std::set<std::string> Completed;

private:
    Event<> _updated;
};

}  // namespace Kavo::Features::Ftue
