kavo_library(Veltrano.Controllers)
