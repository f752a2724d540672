kavo_library(UserService Annalo Halcy.Api Halcy.PersistentStorage SecureStorage Weavel)
