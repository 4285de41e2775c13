--- Talks with townsfolk, and the marks over their heads. The compiled layer swaps the cameras, and waits to be told of the end.
local AutoPlay = require "Logic/AutoPlay"
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Quests = require "Logic/Story/Quests"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Talks = {}

local NO_MARK, OFFERS, WAITS, HEARS = 0, 1, 2, 3

local objectIds, timesHeard

local function markOf(npcId)
  if Quests.Contact() == npcId then
    return Quests.isAccepted and HEARS or OFFERS
  end
  local quest = Quests.AtWork()
  return quest and (quest.receiver == npcId or quest.giver == npcId) and WAITS or NO_MARK
end

local function showMark(npcId)
  Notifications.Send("Npc", "UpdateNpcQuestStatus", Fields.Join(objectIds[npcId], markOf(npcId)))
end

local function showMarks()
  for npcId in pairs(objectIds) do
    showMark(npcId)
  end
end

local function onSpawned(text)
  local npcId, objectId = Fields.Numbers(text)
  objectIds[npcId] = objectId
  showMark(npcId)
end

local function onDespawned(objectId)
  for npcId, known in pairs(objectIds) do
    objectIds[npcId] = known ~= objectId and known or nil
  end
end

local function onCleared()
  objectIds = {}
  Talks.End()
end

-- Each has a few things to say, in turn: "<talk>.1", "<talk>.2" ..., and others once the lamps are back.
local function smallTalk(npc)
  local prefix = npc.talk .. (Quests.IsStoryOver() and ".after." or ".")
  local turn = (timesHeard[prefix] or 0) + 1
  timesHeard[prefix] = Texts.Has(prefix .. turn) and turn or 1
  return { Fields.Split(Texts.Get(prefix .. timesHeard[prefix])) }
end

-- Floating numbers would be written across it.
local function setOn(isOn)
  Talks.isOn = isOn
  Notifications.Send("DialogPanelPushed", nil, isOn)
end

local function begin(text)
  local npc = Tables.Row("Npc", (Fields.Numbers(text)))
  local quest = Quests.Contact() == npc.npcID and Quests.Current() or nil
  setOn(true)
  AutoPlay.Stop()
  Hud.Hide "talk"
  Panels.Open("Talk", { npc = npc, quest = quest, lines = quest and (Quests.isAccepted and quest.ending or quest.offer) or smallTalk(npc) })
end

-- Auto-play has walked to someone, and asks whether a story comes before the talk. None does. A new map asks too, about nobody.
local function onStoryCheck(who)
  if who then
    Notifications.Send("Npc", "StoryEnd", Box.Ints(who))
  end
end

function Talks.End()
  if Talks.isOn then
    setOn(false)
    Panels.Close "Talk"
    Hud.Show "talk"
    Notifications.Send("Npc", "NPCInteractionDone")
  end
end

function Talks.Reset()
  setOn(false)
  objectIds, timesHeard = {}, {}
end

function Talks.Start()
  Notifications.Listen("PushDialog", nil, begin)
  Notifications.Listen("Story", "StoryCheck", onStoryCheck)
  Notifications.Listen("Npc", "ClickWorshipNpc", function(npcId) Prompts.Tip(Tables.Row("Npc", npcId).talk) end)
  Notifications.Listen("Npc", "NpcSpawned", onSpawned)
  Notifications.Listen("Npc", "NpcDespawned", onDespawned)
  Notifications.Listen("Npc", "NpcCleared", onCleared)
  Quests.Changed:Listen(showMarks)
  Hero.Fell:Listen(Talks.End)
  World.Left:Listen(Talks.End)
end

return Talks
