--- Between the hero's fall and their rising, on maps where one can rise.
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local World = require "Logic/World"

local Revival = { AT_THE_SHRINE = 1, ON_THE_SPOT = 2 }

-- Long enough to see the hero go down.
local FALL_SECONDS = 1.4
local asking

local function withdraw()
  Routine.Stop(asking)
  Panels.Close "Fallen"
end

local function ask(blow)
  local _, id, name = unpack(blow)
  withdraw()
  asking = Routine.Start(function()
    Routine.WaitUnscaled(FALL_SECONDS)
    Panels.Open("Fallen", { killer = id ~= Hero.objectId and name ~= "" and name })
  end)
end

function Revival.Request(where)
  Notifications.Send("Entity", "MasterRevive", Fields.Join(where, 0))
end

function Revival.Start()
  Notifications.Listen("Entity", "ShowDeathPanel", ask)
  Hero.Rose:Listen(withdraw)
  World.Left:Listen(withdraw)
  Network.Listen("S2C_CopyEnd", withdraw)
end

return Revival
