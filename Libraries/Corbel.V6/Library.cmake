kavo_library(Corbel.V6 Annalo Veltrano.Http)
