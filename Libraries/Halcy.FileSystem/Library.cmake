kavo_library(Halcy.FileSystem)
