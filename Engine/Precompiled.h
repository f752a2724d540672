#pragma once

#include "Base/Precompiled.h"

#include "Engine/Assets/Assets.h"
#include "Engine/Math.h"
#include "Engine/Scene/SceneObject.h"
