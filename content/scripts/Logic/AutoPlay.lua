--- What the compiled auto-play is doing: isOn whenever it steers the hero, isFighting when it has been told to fight.
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Signal = require "Core/Signal"
local World = require "Logic/World"

local AutoPlay = { Changed = Signal.New() }

local AUTO = 2
local GUILD_YARD = 2

-- The rules begin the fight in every copy for one, and on each floor: whether that is to come, and whether the player has the hero.
local awaitsRules, isByHand

local function onSteering(state)
  AutoPlay.isOn = state == AUTO
  AutoPlay.Changed:Raise()
end

-- The machine is switched on only after this has been said.
local function giveBack()
  Routine.NextFrame()
  AutoPlay.Stop()
end

local function onFighting(isFighting)
  local isRefused = isFighting and awaitsRules and isByHand and World.IsCopy()
  awaitsRules = awaitsRules and not isFighting
  if isRefused then
    return Routine.Start(giveBack)
  end

  -- A change of scene stops it too, which is not the player's doing.
  isByHand = isByHand or not isFighting and World.isStanding
  AutoPlay.isFighting = isFighting
  AutoPlay.Changed:Raise()
end

--- Not in a town, nor where the player is to learn.
function AutoPlay.CanFight()
  local copy = World.copy
  return not Hero.isDead and copy ~= nil and World.copyId ~= World.TUTORIAL
    and (World.IsCopy() or World.IsWild() or copy.mapType == GUILD_YARD)
end

function AutoPlay.Stop()
  if AutoPlay.isOn then
    Notifications.Send("AI", "StopMasterAI")
  end
end

function AutoPlay.Toggle()
  awaitsRules = false
  Notifications.Send("AI", AutoPlay.isFighting and "StopAutoBattle" or "StartAutoBattle")
end

function AutoPlay.Fight()
  if not AutoPlay.isFighting then
    AutoPlay.Toggle()
  end
end

--- The rules will begin the next fight. Who has played by hand gets the hero back before a blow is struck.
function AutoPlay.AwaitRules()
  awaitsRules, isByHand = true, not AutoPlay.isFighting
end

--- The player has let auto-play lead the hero to where the rules begin.
function AutoPlay.Entrust()
  isByHand = false
end

function AutoPlay.Reset()
  AutoPlay.isOn, AutoPlay.isFighting = false, false
  awaitsRules, isByHand = true, true
end

function AutoPlay.Start()
  Notifications.Listen("AI", "SetMasterAIState", onSteering)
  Notifications.Listen("SetAutoBattle", nil, onFighting)
  World.Left:Listen(AutoPlay.AwaitRules)
end

return AutoPlay
