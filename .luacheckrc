-- The host's exported classes are globals too, but which there are only the running game knows: Main.lua fails on a misspelt one.
std = "luajit"
max_line_length = 160
self = false

-- What the host calls by name.
globals = { "Game", "Main", "MetaDataUtil", "Network" }
read_globals = { "alive" }
ignore = { "113/%u.*", "122/%u.*", "112/%u.*" }
