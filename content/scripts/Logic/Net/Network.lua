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

-- By code: the listeners, and those who wait for one message each, the first to have asked first.
local signals, awaited = {}, {}
local manager

local function codeOf(name)
  return codes[name] or error(("there is no message '%s'"):format(name), 3)
end

local function forgetAll()
  for _, queue in pairs(awaited) do
    for _, waiter in ipairs(queue) do
      Routine.Stop(waiter.watch)
    end
  end
  awaited = {}
end

local function giveUp()
  forgetAll()
  Network.Silent:Raise()
end

local function watch()
  local waited = 0
  repeat
    waited = waited + select(2, Routine.NextFrame())
  until waited > SECONDS_OF_PATIENCE or manager.ConnectHasFailed
  giveUp()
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

--- The next message of that name must come soon. It goes to the listeners, and then to the function, if there is one.
--- No waiting outlives its link.
function Network.Await(name, arrived)
  local code = codeOf(name)
  awaited[code] = awaited[code] or {}
  table.insert(awaited[code], { arrived = arrived, watch = Routine.Start(watch) })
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

--- What nobody listens for is not decoded. An answer that can't be read is as bad as none.
function Network.HandleMessage(code, buffer)
  local waiter, signal = awaited[code] and table.remove(awaited[code], 1), signals[code]
  if not (waiter or signal) then
    return
  end
  Routine.Stop(waiter and waiter.watch)
  local isSound, message = pcall(codec.decode, names[code], buffer:ReadBuffer())
  if not isSound then
    if waiter then
      giveUp()
    end
    error(message, 0)
  end
  if signal then
    signal:Raise(message)
  end
  if waiter and waiter.arrived then
    waiter.arrived(message)
  end
end
