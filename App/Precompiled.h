#pragma once

#include "Kavo/Precompiled.h"

namespace App {

using namespace Kavo;

}  // namespace App
