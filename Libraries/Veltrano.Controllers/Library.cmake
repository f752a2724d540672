kavo_library(Veltrano.Controllers Annalo)
