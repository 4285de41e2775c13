--- Messages by their names in protocol/, as tables. The host calls Start, Unload and HandleMessage.
local codec = require "codec"
local Signal = require "Core/Signal"

Network = {}

local codes, names = codec.codes(), {}
for name, code in pairs(codes) do
  names[code] = name
end

local signals, awaited = {}, {}
local manager

local function codeOf(name)
  return codes[name] or error(("there is no message '%s'"):format(name), 3)
end

function Network.Start()
  manager = LuaHelper.GetNetManager()
  Network.Listen("S2C_WelcomeConnect", function(welcome)
    -- A key of 0 means none: switched on, it would advance with every packet all the same.
    if welcome.key ~= 0 then
      manager:EnableCrypt(welcome.key)
    end
    manager:SetServerDebug(welcome.isDebug ~= 0)
  end)
  require("Logic/Session").Start()
end

function Network.Unload()
  signals, awaited = {}, {}
end

function Network.Connect(serverType, host, port)
  awaited = {}
  manager:ConnectNet(serverType, host, port)
end

function Network.Close()
  awaited = {}
  manager:CloseNet()
end

function Network.Send(name, fields)
  local buffer = ByteBuffer()
  buffer:WriteBuffer(codec.encode(name, fields or {}))
  manager:SendMessage(codeOf(name), buffer)
end

--- The next message of that name goes to this function, and not to the listeners. No waiting outlives Close or Connect.
function Network.Await(name, arrived)
  awaited[codeOf(name)] = arrived
end

--- Sends C2S_<subject> and awaits S2C_<subject>.
function Network.Ask(subject, fields, answered)
  Network.Await("S2C_" .. subject, answered)
  Network.Send("C2S_" .. subject, fields)
end

--- Hears every message of that name. Returns the function that ends the listening.
function Network.Listen(name, listener)
  local code = codeOf(name)
  signals[code] = signals[code] or Signal.New()
  return signals[code]:Listen(listener)
end

--- What nobody listens for is not decoded.
function Network.HandleMessage(code, buffer)
  local answered, signal = awaited[code], signals[code]
  if not (answered or signal) then
    return
  end
  local message = codec.decode(names[code], buffer:ReadBuffer())
  awaited[code] = nil
  if answered then
    answered(message)
  else
    signal:Raise(message)
  end
end
