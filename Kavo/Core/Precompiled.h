#pragma once

#include "Engine/Precompiled.h"

#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Libraries/Annalo/Annalo.h"
#include "Libraries/Veltrano.Controllers/ControllerBase.h"

namespace Kavo {

namespace Core {}

using namespace Base;
using namespace Engine;
using namespace Veltrano::Controllers;
using namespace Core;
using Annalo::ClassLogger;
using Annalo::Logger;
using Annalo::LogManager;
using Annalo::TryAsync;

}  // namespace Kavo

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
