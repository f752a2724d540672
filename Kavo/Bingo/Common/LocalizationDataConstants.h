/*
 * Names the localized texts of the bingo screens, so that callers share one entry instead of
 * repeating its strings. Each entry pairs a group, such as "Bingo", with a key.
 */
#pragma once

#include "Engine/Localization/Localization.h"

namespace Kavo::Bingo::LocalizationDataConstants {

// The three highlight entries match the values of RoundHighlightType except Undefined.
inline const Localization::Entry RoundHighlightTypeFirstBingo{"Bingo", "bingo.first-bingo"};
inline const Localization::Entry RoundHighlightTypeMostDaubs{"Bingo", "bingo.most-daubs"};
inline const Localization::Entry RoundHighlightTypeMostBingos{"Bingo", "bingo.most-bingos"};
// Takes the remaining seconds.
inline const Localization::Entry ConnectionLostReconnecting{"Bingo", "bingo.connection-lost-reconnecting"};

// Takes the number of the room.
inline const Localization::Entry UnlockLevel{"Common", "common.unlock-level"};

}  // namespace Kavo::Bingo::LocalizationDataConstants
