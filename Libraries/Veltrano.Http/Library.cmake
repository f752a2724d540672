kavo_library(Veltrano.Http ClientLibraries.Common Halcy.Beatwell.Abstractions)
