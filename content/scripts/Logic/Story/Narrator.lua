--- Tells the story between the talks: what a finished step has brought about, the name of a new chapter, and the last cutscene.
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

local untold, isFinaleDue, chapterShown, routine

local function tell(pause)
  Routine.WaitUnscaled(pause)
  Routine.WaitUntil(function() return not Talks.isOn end)
  if untold then
    Narrator.Speaks:Raise(untold)
    Routine.WaitUnscaled(SECONDS_TO_READ)
    untold = nil
    Routine.WaitUnscaled(Narrator.SECONDS - SECONDS_TO_READ)
  end

  Routine.WaitUntil(function() return isFinaleDue or not Hud.hasBanner end)
  local quest = Quests.Current()
  if isFinaleDue then
    isFinaleDue = false
    Notifications.Send("Cutscene", "StartCutscene", "LampsComeHome" .. Hero.job)
  elseif quest and quest.chapter ~= chapterShown and not Talks.isOn then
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
  untold, isFinaleDue = not quest.receiver and quest.ending and quest or nil, Quests.IsStoryOver()
  resume(AFTER_A_QUEST)
end

function Narrator.Reset()
  hush()
  untold, isFinaleDue, chapterShown = nil, false, nil
end

function Narrator.Start()
  Quests.Completed:Listen(onCompleted)
  Quests.Changed:Listen(function() Weather.SetStoryOver(Quests.IsStoryOver()) end)
  World.Shown:Listen(function() resume(untold and AFTER_A_QUEST or AFTER_ARRIVING) end)
  World.Left:Listen(hush)
end

return Narrator
