#pragma once

#include "Engine/Scene/Component.h"

namespace Kavo::Features::Monetization {

// Belongs on the object that contains everything of one entry.
class OfferEntryView : public Component {
public:
    int EntryId = 0;  // the milestone's place, counted from 0

private:
    BOOST_DESCRIBE_CLASS(OfferEntryView, (Component), (EntryId), (), ())
};

}  // namespace Kavo::Features::Monetization
