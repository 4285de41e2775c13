--- Messages by their names in protocol/, as tables. The host calls Start, Unload and HandleMessage.
local codec = require "codec"
local Signal = require "Core/Signal"

Network = {
  --- The server can't be reached, or has left a request unanswered.
  Silent = Signal.New(),
}

local SECONDS_OF_PATIENCE = 15

local codes, names = codec.codes(), {}
for name, code in pairs(codes) do
  names[code] = name
end

local signals, awaited = {}, {}
local manager

local function codeOf(name)
  return codes[name] or error(("there is no message '%s'"):format(name), 3)
end

local function forget(code)
  if awaited[code] then
    Routine.Stop(awaited[code].watch)
    awaited[code] = nil
  end
end

local function forgetAll()
  for code in pairs(awaited) do
    forget(code)
  end
end

local function watch()
  local waited = 0
  repeat
    waited = waited + select(2, Routine.NextFrame())
  until waited > SECONDS_OF_PATIENCE or manager.ConnectHasFailed
  forgetAll()
  Network.Silent:Raise()
end

function Network.Start()
  manager = LuaHelper.GetNetManager()
  Network.Listen("S2C_WelcomeConnect", function(welcome)
    forgetAll()

    -- A key of 0 means none: switched on, it would advance with every packet all the same.
    if welcome.key ~= 0 then
      manager:EnableCrypt(welcome.key)
    end
    manager:SetServerDebug(welcome.isDebug ~= 0)
  end)
  require("Logic/Session").Start()
end

function Network.Unload()
  forgetAll()
  signals = {}
end

function Network.Connect(serverType, host, port)
  forgetAll()
  manager:ConnectNet(serverType, host, port)
  Network.Await "S2C_WelcomeConnect"
end

function Network.Close()
  forgetAll()
  manager:CloseNet()
end

function Network.Send(name, fields)
  local buffer = ByteBuffer()
  buffer:WriteBuffer(codec.encode(name, fields or {}))
  manager:SendMessage(codeOf(name), buffer)
end

--- The next message of that name must come soon. It goes to the function, if there is one, and not to the listeners.
--- No waiting outlives its link.
function Network.Await(name, arrived)
  local code = codeOf(name)
  forget(code)
  awaited[code] = { arrived = arrived, watch = Routine.Start(watch) }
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
  local answered, signal = awaited[code] and awaited[code].arrived, signals[code]
  forget(code)
  if not (answered or signal) then
    return
  end
  local message = codec.decode(names[code], buffer:ReadBuffer())
  if answered then
    answered(message)
  else
    signal:Raise(message)
  end
end
