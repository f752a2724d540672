kavo_library(Messaging.V6 Corbel.V6)
