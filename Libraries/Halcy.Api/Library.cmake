kavo_library(Halcy.Api Veltrano.Http)
