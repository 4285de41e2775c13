--- Starts the modules that Config/Features lists, and makes them forget a hero who has left the game.
local Notifications = require "Core/Notifications"
local names = require("Config/Features").logic

local Features = {}

local function callAll(operation)
  for _, name in ipairs(names) do
    local feature = require("Logic/" .. name)

    -- As a routine, so that one module's error does not stop the others.
    if feature[operation] then
      Routine.Start(feature[operation])
    end
  end
end

function Features.Start()
  callAll "Reset"
  callAll "Start"
  Notifications.Listen("GameMain", "GameDispose", function() callAll "Reset" end)
end

return Features
