#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Marks where flying items start or end.
class A2BEndpoint : public Component {
public:
    std::string EndpointId;

private:
    BOOST_DESCRIBE_CLASS(A2BEndpoint, (Component), (EndpointId), (), ())
};

}  // namespace Kavo::Core
