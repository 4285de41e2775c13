--- The server that the player has chosen: one of the list, or one that they have named by its address.
local Signal = require "Core/Signal"
local listed = require "Config/Servers"

local Servers = { Changed = Signal.New() }
local CHOSEN, OWN = "LastServer", "OwnServer"
local USUAL_PORT = 7001

function Servers.AddressOf(server)
  return (server.host:find ":" and "[%s]:%d" or "%s:%d"):format(server.host, server.port)
end

--- From "host", "host:port" or "[IPv6]:port"; nil for anything else.
function Servers.Parse(address)
  local host, rest = address:match "^%s*%[([%x:.]+)%](%S*)%s*$"
  if not host then
    host, rest = address:match "^%s*([%w._-]+)(%S*)%s*$"
  end
  local port = rest == "" and USUAL_PORT or rest and tonumber(rest:match "^:(%d+)$")
  if port and port >= 1 and port <= 65535 then
    return { name = "server.own", host = host, port = port, isOwn = true }
  end
end

function Servers.All()
  local all = { unpack(listed) }
  all[#all + 1] = Servers.Parse(Preferences.GetText(OWN))
  return all
end

function Servers.Chosen()
  for _, server in ipairs(Servers.All()) do
    if Servers.AddressOf(server) == Preferences.GetText(CHOSEN) then
      return server
    end
  end
  return listed[1]
end

function Servers.Choose(server)
  local address = Servers.AddressOf(server)
  Preferences.SetText(CHOSEN, address)
  if Servers.AddressOf(Servers.Chosen()) ~= address then
    Preferences.SetText(OWN, address)
  end
  Servers.Changed:Raise()
end

return Servers
