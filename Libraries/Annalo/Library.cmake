kavo_library(Annalo)
