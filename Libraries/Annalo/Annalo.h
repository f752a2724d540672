#pragma once

#include "Libraries/Annalo/ClassLogger.h"
#include "Libraries/Annalo/Forget.h"
#include "Libraries/Annalo/LogManager.h"
