kavo_library(SecureStorage Annalo)
