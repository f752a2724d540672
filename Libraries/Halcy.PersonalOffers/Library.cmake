kavo_library(Halcy.PersonalOffers Halcy.Api)
