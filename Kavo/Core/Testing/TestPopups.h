#pragma once

#include "Kavo/Core/Controllers/RootPopupController.h"
#include "Kavo/Core/Testing/TestIdleState.h"
#include "Kavo/Core/Testing/TestScene.h"

namespace Kavo::Core {

// The root scene with a running popup host, for tests of popups:
//
//     TestPopups popups;
//     auto leaves = popups.Show->ShowAsync<ExitRoundPopupController>();
//     popups.Game.Step(0.5);
//     popups.Game.Tap("ExitRoundPopup/_leaveButton");
class TestPopups : public TestScene {
public:
    explicit TestPopups(const Installer& installer = {});

    Ref<TestIdleState> Idle = Resolve<TestIdleState>();
    Ref<IShowPopupControllerCommand> Show = Resolve<IShowPopupControllerCommand>();
    Ref<RootPopupController> Host = Root->Execute<RootPopupController>();
};

}  // namespace Kavo::Core
