--- Has auto-play do the story's next step. isUnderWay until it stops, for whatever reason;
--- isFighting while it strikes back, and from when it has found the first foe that it was sent against.
local AutoPlay = require "Logic/AutoPlay"
local Ferry = require "Logic/Story/Ferry"
local Fields = require "Core/Fields"
local Fight = require "Logic/Fight"
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Quests = require "Logic/Story/Quests"
local Sight = require "Logic/Sight"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Errand = { Changed = Signal.New() }

-- The kinds of a quest link are numbered like the goals TALK to USE.
local AT_ONCE, THROUGH_PORTAL = 1, 2

-- Who has moved on since an errand's end did so by hand.
local SAME_PLACE_METRES = 1

-- Whoever lies in wait at the place of a fight goes after the hero so far.
local AMBUSH_METRES = 25

local link, lookout, goal, isLed
local isBoundForPortal = false

-- Against the foes that it was sent for, auto-play goes on from one to the next. Whoever strikes on the way is fought by the way.
local function watchFight(hunt)
  local isHunting = false
  while true do
    local hasFoe = World.isStanding and CharacterView.IsAlive(HeroView.Target)
    isHunting = isHunting or hasFoe and hunt and hunt.copy == World.copyId
    local isFighting = isHunting or hasFoe and Fight.SecondsOfPeace() == 0
    if isFighting ~= Errand.isFighting then
      Errand.isFighting = isFighting
      Errand.Changed:Raise()
    end
    Routine.NextFrame()
  end
end

local function setUnderWay(isUnderWay)
  goal = Errand.isUnderWay and Hero.Position() or goal
  Errand.isUnderWay, Errand.isFighting = isUnderWay, false
  Errand.Changed:Raise()
  Routine.Stop(lookout)
  lookout = isUnderWay and Routine.Start(watchFight, Quests.AtWork(Quests.KILL)) or nil
end

local function wayTo(copyId)
  return Sight.PositionOf("Copy", copyId) and THROUGH_PORTAL or AT_ONCE
end

local function visit(npcId)
  local copyId = Tables.Row("Npc", npcId).map
  Notifications.Send("Quest", "StartQuestAI", Fields.Join(Quests.TALK, npcId, Quests.id or 0, copyId, wayTo(copyId)))
end

local function work(quest)
  link = quest
  local x, z = unpack(quest.at)
  Notifications.Send("Quest", "StartQuestAI", Fields.Join(quest.goal, quest.target, quest.copy, x, 0, z, quest.ID, wayTo(quest.copy)))
end

-- Not by a link, which would outlive the copy and lead the hero in again.
local function enter(quest)
  if Ferry.Serves(quest.copy) then
    return visit(Ferry.MAN)
  end
  local portal = Sight.PositionOf("Copy", quest.copy)
  if portal then
    Notifications.Send("Master", "StartTrackTarget", Fields.Join(World.copyId, World.line, portal.x, portal.y, portal.z))
  else
    World.Travel(quest.copy)
  end
end

local function aimCart(quest)
  local x, z = unpack(quest.at)
  Notifications.Send("Escort", "UpdateEscortDst", Fields.Join(quest.ID, quest.route, quest.copy, x, z, quest.radius))
end

-- Asking again for a running escort does no harm. The escort model then finds the cart, and follows it.
local function escort(quest)
  aimCart(quest)
  Network.Ask("StartEscort", {}, function(answer)
    -- The cart may have arrived meanwhile.
    return Quests.AtWork(Quests.ESCORT) and Prompts.Refused(answer)
  end)
end

local WAYS = { [Quests.KILL] = work, [Quests.GATHER] = work, [Quests.USE] = work, [Quests.ESCORT] = escort, [Quests.COPY] = enter }

local function onEscortData(data)
  if data.questId ~= 0 then
    aimCart(Tables.Row("Quest", data.questId))
  end
end

-- Unless it is told, auto-play fights or gathers on.
local function closeLink()
  if link and (Quests.AtWork() or {}).ID ~= link.ID then
    Notifications.Send("Quest", "QuestModuleComplete", Fields.Join(link.ID, link.goal))
    link = nil
  end
end

-- Auto-play also turns to other aims, and takes an errand up again by itself. A change of mode passes through "off" within one frame.
local function watchAutoPlay()
  isBoundForPortal = isBoundForPortal and AutoPlay.isOn
  Routine.Start(function()
    Routine.NextFrame()
    local isUnderWay = HeroView.IsOnErrand or isBoundForPortal
    if isUnderWay ~= Errand.isUnderWay then
      setUnderWay(isUnderWay)
    end
  end)
end

function Errand.Follow()
  local quest, npcId = Quests.AtWork(), Quests.IsStoryOver() and Ferry.MAN or Quests.Contact()
  if Hero.isDead or World.IsCopy() or not (quest or npcId) then
    return
  end

  -- The last link goes with its mode. It would win over any other aim at the next change of map.
  AutoPlay.Stop()
  if quest then
    WAYS[quest.goal](quest)
  else
    visit(npcId)
  end
  isBoundForPortal = AutoPlay.isOn and not HeroView.IsOnErrand
  setUnderWay(AutoPlay.isOn)
  goal = Hero.Position()
end

--- Whether foes of the story come for the hero here.
function Errand.IsAmbushed()
  local quest, here = Quests.AtWork(Quests.KILL), Hero.Position()
  return quest and quest.foes and quest.copy == World.copyId and here
    and (here - Vector3(quest.at[1], here.y, quest.at[2])):Length() < AMBUSH_METRES
end

-- The talk with the Ferryman may lie between the way and the trip.
local function onLeft()
  local position = Hero.Position()
  isLed = Errand.isUnderWay or goal and position and (position - goal):Length() < SAME_PLACE_METRES
  goal = nil
end

-- An adventure from the Ferryman's list is the player's own.
local function onEntered()
  local trip = Quests.AtWork(Quests.COPY)
  if isLed and trip and trip.copy == World.copyId then
    AutoPlay.Entrust()
  end
end

function Errand.Reset()
  Routine.Stop(lookout)
  Errand.isUnderWay, Errand.isFighting, link, goal, isLed, isBoundForPortal = false, false, nil, nil, nil, false
end

function Errand.Start()
  World.Left:Listen(onLeft)
  World.Entered:Listen(onEntered)
  Quests.Changed:Listen(closeLink)
  Quests.Completed:Listen(function() setUnderWay(false) end)
  AutoPlay.Changed:Listen(watchAutoPlay)
  Notifications.Listen("Escort", "SendEscortDataMsg", function() Network.Ask("EscortData", {}, onEscortData) end)
end

return Errand
