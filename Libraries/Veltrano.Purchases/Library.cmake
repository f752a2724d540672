kavo_library(Veltrano.Purchases)
