kavo_library(Halcy.PersistentStorage Halcy.FileSystem)
