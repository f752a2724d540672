#pragma once

#include "Base/Collections.h"
#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Which layer of a drawing an object was made from.
class PsdLayerRef : public Component {
public:
    std::string LayerId;

private:
    BOOST_DESCRIBE_CLASS(PsdLayerRef, (Component), (LayerId), (), ())
};

// Shows one of several named states, each a set of the objects below it. Objects that no state names stay as they are;
// so does everything until a state is set.
//
//     "PsdStateContainer": { "states": { "open": ["Lid", "Glow"], "closed": ["Lock"] } }
class PsdStateContainer : public Component {
public:
    OrderedMap<std::string, std::vector<std::string>> States;
    std::string DefaultState;  // else the first

    // Returns false, and changes nothing, for an unknown state.
    bool SetState(std::string name);
    void ApplyDefaultState();
    bool HasState(const std::string& name) const { return States.contains(name); }
    const std::string& CurrentState() const { return _currentState; }
    std::vector<Handle<SceneObject>> GetObjectsInState(const std::string& name) const;

private:
    std::string _currentState;

    BOOST_DESCRIBE_CLASS(PsdStateContainer, (Component), (States, DefaultState, SetState, ApplyDefaultState), (), ())
};

}  // namespace Kavo::Core
