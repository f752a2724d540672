kavo_library(ClientLibraries.Common)
