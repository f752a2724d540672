kavo_library(Halcy.Beatwell.Abstractions)
