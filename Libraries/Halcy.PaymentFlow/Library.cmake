kavo_library(Halcy.PaymentFlow Annalo Halcy.Beatwell.Abstractions Halcy.Payments Halcy.PersonalOffers Veltrano.Purchases)
