--- The login servers on offer. A name is a key of the locales.
return {
  { name = "server.willow_ferry", host = "127.0.0.1", port = 7001 },
}
