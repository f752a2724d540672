kavo_library(Weavel Veltrano.IoC)
