--- Tells the story between the talks: a finished step's cutscene, what it has brought about, and the name of a new chapter.
--- One thing at a time, and only when the player can see it.
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Quests = require "Logic/Story/Quests"
local Signal = require "Core/Signal"
local Talks = require "Logic/Story/Talks"
local Weather = require "Logic/Weather"
local World = require "Logic/World"

local Narrator = {
  SECONDS = 5,

  --- With the row of a quest that has ended without a talk.
  Speaks = Signal.New(),
}

-- Seconds: until the next quest has begun too, and until the name of the place has faded.
local AFTER_A_QUEST, AFTER_ARRIVING = 0.4, 3.6

-- A line that a change of map cuts off sooner is told again.
local SECONDS_TO_READ = 3

-- The quests whose cutscene and whose words are still to come.
local unseen, untold
local chapterShown, routine

-- A step on one of the maps ends among what stands there. One in a copy is looked back on from anywhere.
local function isWhereItPlays(quest)
  return quest.copy == World.copyId or quest.goal == Quests.COPY
end

local function tell(pause)
  Routine.WaitUnscaled(pause)
  Routine.WaitUntil(function() return not Talks.isOn end)
  local quest = unseen
  unseen = nil
  if quest and isWhereItPlays(quest) then
    -- Its end resumes the tale.
    return Notifications.Send("Cutscene", "StartCutscene", quest.cutscene .. Hero.job)
  end
  if untold then
    Narrator.Speaks:Raise(untold)
    Routine.WaitUnscaled(SECONDS_TO_READ)
    untold = nil
    Routine.WaitUnscaled(Narrator.SECONDS - SECONDS_TO_READ)
  end

  Routine.WaitUntil(function() return not Hud.hasBanner end)
  quest = Quests.Current()
  if quest and quest.chapter ~= chapterShown and not Talks.isOn then
    chapterShown = quest.chapter
    Panels.Open("Chapter", { number = quest.chapter })
  end
end

local function hush()
  Routine.Stop(routine)
end

-- A copy tells its own story.
local function resume(pause)
  hush()
  if World.isStanding and not World.IsCopy() then
    routine = Routine.Start(tell, pause)
  end
end

local function onCompleted(quest)
  unseen, untold = quest.cutscene and quest, not quest.receiver and quest.ending and quest
  resume(AFTER_A_QUEST)
end

function Narrator.Reset()
  hush()
  unseen, untold, chapterShown = nil, nil, nil
end

function Narrator.Start()
  Quests.Completed:Listen(onCompleted)
  Quests.Changed:Listen(function() Weather.SetStoryOver(Quests.IsStoryOver()) end)
  Notifications.Listen("Story", "CutscenePlayFinish", function() resume(AFTER_A_QUEST) end)
  -- What was seen on the way comes before the place itself.
  World.Shown:Listen(function() resume(unseen and 0 or untold and AFTER_A_QUEST or AFTER_ARRIVING) end)
  World.Left:Listen(hush)
end

return Narrator
