kavo_library(Weavel USES Veltrano.IoC)
