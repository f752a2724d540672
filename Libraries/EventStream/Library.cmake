kavo_library(EventStream Annalo Halcy.Api Halcy.FileSystem)
