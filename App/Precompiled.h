#pragma once

#include "Kavo/Core/Precompiled.h"

namespace App {

using namespace Kavo;

}  // namespace App
