kavo_library(Halcy.Payments Halcy.Api)
