--- The window's close button, and every other wish to leave the game.
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Session = require "Logic/Session"

local Exit = {}

local function quit()
  Session.LogOut(function() Notifications.Send("GameMain", "QuitGame") end)
end

function Exit.Request()
  Notifications.Send("SDK", "RequestPlatformExit")
end

function Exit.Ask()
  Prompts.Ask { text = "exit.question", confirm = "exit.confirm", confirmed = Exit.Request }
end

function Exit.Start()
  Application.CloseRequested:Add(Exit.Request)
  Notifications.Listen("GameMain", "EscapeGame", quit)
end

return Exit
