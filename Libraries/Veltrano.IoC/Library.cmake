kavo_library(Veltrano.IoC)
