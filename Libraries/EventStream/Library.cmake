kavo_library(EventStream)
