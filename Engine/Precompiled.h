#pragma once

#include "Base/Precompiled.h"

#include "Engine/Math.h"
