--- The scripts' end of the facade.
local Signal = require "Core/Signal"

local Notifications = {}
local signals = {}

local function keyOf(name, kind)
  return kind and name .. "/" .. kind or name
end

function Notifications.Send(name, kind, body)
  Util.SendNotification(name, body, kind)
end

--- The listener gets the body. The kind is nil for a notification that has only a name.
function Notifications.Listen(name, kind, listener)
  local key = keyOf(name, kind)
  signals[key] = signals[key] or Signal.New()
  return signals[key]:Listen(listener)
end

function Notifications.Deliver(name, body, kind)
  local signal = signals[keyOf(name, kind)]
  if signal then
    signal:Raise(body)
  end
end

return Notifications
