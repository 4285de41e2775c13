--- The window's close button, and every other wish to leave the game.
local Notifications = require "Core/Notifications"
local Session = require "Logic/Session"

local Exit = {}

local function quit()
  Session.LogOut(function() Notifications.Send("GameMain", "QuitGame") end)
end

function Exit.Request()
  Notifications.Send("SDK", "RequestPlatformExit")
end

function Exit.Start()
  Application.CloseRequested:Add(Exit.Request)
  Notifications.Listen("GameMain", "EscapeGame", quit)
end

return Exit
