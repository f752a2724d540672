#pragma once

// What most features build on.
#include "Kavo/Core/Precompiled.h"

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Logging/AnnaloExtension.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
