kavo_library(Skein.V6 Corbel.V6)
