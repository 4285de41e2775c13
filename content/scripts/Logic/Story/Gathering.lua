--- Work for the hero's hands: gathering, and setting a lamp on the water. deed is the key of its text while it lasts.
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Inventory = require "Logic/Inventory"
local Mount = require "Logic/Mount"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local World = require "Logic/World"

local Gathering = {
  --- As long as the server takes.
  SECONDS = 1.5,

  Changed = Signal.New(),
}

-- A gatherable's last clip ends when it is taken.
local YIELD_SECONDS = 1

local thingId, routine

local function begin(deed, body, ...)
  Gathering.deed = deed
  Gathering.Changed:Raise()
  if Mount.IsRiding() then
    Mount.Toggle()
  end
  routine = Routine.Start(body, ...)
end

-- Auto-play waits for an answer without a time limit, so it gets one however the work ends.
local function finish()
  Routine.Stop(routine)
  Gathering.deed, thingId, routine = nil, nil, nil
  Gathering.Changed:Raise()
  Notifications.Send("Quest", "GatherResponse", 0)
end

local function stop()
  if thingId then
    Network.Send("C2S_CollectItem", { monsterId = thingId, start = false })
    CharacterView.Perform(thingId, "Idle")
  end
  if Gathering.deed then
    finish()
  end
end

local function stoop()
  Routine.WaitUntil(function() return not Mount.IsRiding() end)
  CharacterView.Perform(Hero.objectId, "Gather")
end

local function pick()
  stoop()
  Routine.Wait(Gathering.SECONDS - YIELD_SECONDS)
  CharacterView.Perform(thingId, "Death")
end

local function gather(text)
  local _, objectId = Fields.Numbers(text)
  if objectId ~= thingId then
    stop()
    thingId = objectId
    Network.Send("C2S_CollectItem", { monsterId = objectId, start = true })
    CharacterView.Face(objectId)
    begin("gather.busy", pick)
  end
end

local function onAnswer(answer)
  if answer.monsterId ~= thingId then
    return
  elseif Prompts.Refused(answer) then
    stop()
  elseif not answer.start then
    finish()
  end
end

local function setDown(itemId)
  stoop()
  Routine.Wait(Gathering.SECONDS)
  Inventory.Use(itemId)
  routine = nil
  finish()
end

local function useItem(text)
  if not Gathering.deed then
    begin("gather.lamp", setDown, (select(2, Fields.Numbers(text))))
  end
end

function Gathering.Reset()
  Routine.Stop(routine)
  Gathering.deed, thingId, routine = nil, nil, nil
end

function Gathering.Start()
  Notifications.Listen("Quest", "CheckGatherQuest", gather)
  Notifications.Listen("Quest", "ShowGatherPanel", gather)
  Notifications.Listen("Quest", "QuestUseItem", useItem)
  Notifications.Listen("StopGather", nil, stop)
  Network.Listen("S2C_CollectItem", onAnswer)
  Network.Listen("S2C_ReconnectOver", stop)
  Hero.Fell:Listen(stop)
  World.Left:Listen(stop)
end

return Gathering
