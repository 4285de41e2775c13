--- What the compiled auto-play is doing: isOn whenever it steers the hero, isFighting when it has been told to fight.
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Signal = require "Core/Signal"
local World = require "Logic/World"

local AutoPlay = { Changed = Signal.New() }

local AUTO = 2
local GUILD_YARD = 2
local DUEL = 511

local function follow(field, read)
  return function(body)
    AutoPlay[field] = read and read(body) or body == true
    AutoPlay.Changed:Raise()
  end
end

--- Not in a town, nor where the player is to learn, nor in a duel, whose fighters have a graph of their own.
function AutoPlay.CanFight()
  local copy = World.copy
  return not Hero.isDead and copy ~= nil and World.copyId ~= World.TUTORIAL and copy.copyType ~= DUEL
    and (World.IsCopy() or World.IsWild() or copy.mapType == GUILD_YARD)
end

function AutoPlay.Stop()
  if AutoPlay.isOn then
    Notifications.Send("AI", "StopMasterAI")
  end
end

function AutoPlay.Toggle()
  Notifications.Send("AI", AutoPlay.isFighting and "StopAutoBattle" or "StartAutoBattle")
end

function AutoPlay.Reset()
  AutoPlay.isOn, AutoPlay.isFighting = false, false
end

function AutoPlay.Start()
  Notifications.Listen("AI", "SetMasterAIState", follow("isOn", function(state) return state == AUTO end))
  Notifications.Listen("SetAutoBattle", nil, follow "isFighting")
end

return AutoPlay
