/*
 * Registers one shared CardsSender, which others get through the ICardsSender interface.
 */
#pragma once

#include "Kavo/Features/Cards/CardsSender.h"

namespace Kavo::Features::Cards {

struct CardsInstaller {
    void Install(ContainerBuilder& builder) { builder.Register<CardsSender>(Lifetime::Singleton).As<ICardsSender>(); }
};

}  // namespace Kavo::Features::Cards
