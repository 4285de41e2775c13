--- Tells the story between the talks: a finished step's cutscene, what it has brought about, the gifts, and the name of a new chapter.
--- One thing at a time, and only when the player has eyes for it.
local Fight = require "Logic/Fight"
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Inventory = require "Logic/Inventory"
local Milestones = require "Logic/Milestones"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Quests = require "Logic/Story/Quests"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"
local Talks = require "Logic/Story/Talks"
local Texts = require "Core/Texts"
local Weather = require "Logic/Weather"
local World = require "Logic/World"

local Narrator = {
  SECONDS = 5,

  --- With the words.
  Speaks = Signal.New(),
  --- With the id of an item that the hero has won to wear, to ride or to be called.
  Presents = Signal.New(),
  --- The last cutscene has ended, and with it the night.
  Dawned = Signal.New(),
}

-- Seconds: until the next quest has begun too, and until the name of the place has faded.
local AFTER_A_QUEST, AFTER_ARRIVING = 0.4, 3.6

-- What a change of map cuts off sooner comes again.
local SECONDS_TO_READ = 3

local SECONDS_AFTER_A_FIGHT = 1

-- The milestones of a cutscene, before the quest's id.
local DUE, SEEN = "CutsceneDue", "CutsceneSeen"

-- The quest whose words are still to come; and the ids of the gifts that are.
local untold
local gifts
local chapterShown, routine

-- Between the last talk and the end of the last cutscene the story is not over yet.
local isEndingDue

-- The id of the quest whose cutscene has begun. It counts as seen when it is over, since the game may end in the midst of it.
local begun

-- The last step's row while its cutscene is still to come. The player may leave the game before there is leisure for it.
local function unseen()
  local id = Quests.lastDone
  return id and id ~= begun and Milestones.Has(DUE .. id) and not Milestones.Has(SEEN .. id) and Tables.Row("Quest", id) or nil
end

local function noteSeen()
  if begun then
    Milestones.Pass(SEEN .. begun)
  end
end

-- A step on one of the maps ends among what stands there. One in a copy is looked back on from anywhere.
local function isWhereItPlays(quest)
  return quest.copy == World.copyId or quest.goal == Quests.COPY
end

-- There is neither a talk nor another window.
local function isReading()
  return not Talks.isOn and Panels.IsOnTop(Panels.Find "Hud")
end

local function isAtLeisure()
  return isReading() and not Hud.hasRemark and Fight.SecondsOfPeace() >= SECONDS_AFTER_A_FIGHT
end

local function endStory()
  if isEndingDue and Quests.IsStoryOver() then
    isEndingDue = false
    Weather.SetStoryOver(true)
    Narrator.Dawned:Raise()
  end
end

local function presentGifts()
  while gifts[1] do
    Routine.WaitUntil(function() return isAtLeisure() and not Hud.hasBanner end)
    Narrator.Presents:Raise(gifts[1])
    Routine.WaitUnscaled(SECONDS_TO_READ)
    table.remove(gifts, 1)
  end
end

local function announceChapter()
  Routine.WaitUntil(function() return isAtLeisure() and not Hud.hasBanner end)
  local quest = Quests.Current()
  if quest and quest.chapter ~= chapterShown then
    chapterShown = quest.chapter
    Panels.Open("Chapter", { number = quest.chapter })
    Routine.WaitUntil(function() return not (Panels.IsOpen "Chapter" and isReading()) end)

    -- A talk or a window has opened over it: it comes again.
    if Panels.IsOpen "Chapter" then
      Panels.Close "Chapter"
      chapterShown = nil
      announceChapter()
    end
  end
end

local function tell(pause)
  Routine.WaitUnscaled(pause)
  Routine.WaitUntil(isAtLeisure)
  local quest = unseen()
  if quest then
    begun = quest.ID
    if isWhereItPlays(quest) then
      -- Its end resumes the tale.
      return Notifications.Send("Cutscene", "StartCutscene", quest.cutscene .. Hero.job)
    end
    noteSeen()
  end
  endStory()
  if untold then
    Narrator.Speaks:Raise(table.concat(untold.ending, "\n"))
    Routine.WaitUnscaled(SECONDS_TO_READ)
    untold = nil
    Routine.WaitUnscaled(Narrator.SECONDS - SECONDS_TO_READ)
  end
  presentGifts()
  announceChapter()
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

local function followQuests()
  isEndingDue = isEndingDue or Quests.Current() ~= nil or unseen() ~= nil
  Weather.SetStoryOver(Narrator.HasEnded())
end

local function onCompleted(quest)
  if quest.cutscene then
    Milestones.Pass(DUE .. quest.ID)
  end
  untold = not quest.receiver and quest.ending and quest
  resume(AFTER_A_QUEST)
end

local function onGained(id)
  if Inventory.SlotOf(id) then
    table.insert(gifts, id)
  end
end

--- The story's last quest is done, and its ending has been seen.
function Narrator.HasEnded()
  return Quests.IsStoryOver() and not isEndingDue
end

--- Whether something that the hero has won is still to be presented.
function Narrator.HasGifts()
  return gifts[1] ~= nil
end

--- The name of a chapter that was cut off by the way into this copy, where the story goes on. The copy shows it in place of its own.
function Narrator.TakeChapter()
  local quest = Quests.AtWork(Quests.COPY)
  if quest and quest.copy == World.copyId and quest.chapter ~= chapterShown then
    chapterShown = quest.chapter
    return Texts.Get("chapter." .. quest.chapter)
  end
end

function Narrator.Reset()
  hush()
  untold, gifts, chapterShown, isEndingDue, begun = nil, {}, nil, false, nil
end

function Narrator.Start()
  Quests.Completed:Listen(onCompleted)
  Inventory.Gained:Listen(onGained)
  Quests.Changed:Listen(followQuests)
  Notifications.Listen("Story", "CutscenePlayFinish", function()
    noteSeen()
    endStory()
    resume(AFTER_A_QUEST)
  end)
  -- What was seen or won on the way comes before the place itself.
  World.Shown:Listen(function() resume(unseen() and 0 or (untold or gifts[1]) and AFTER_A_QUEST or AFTER_ARRIVING) end)
  World.Left:Listen(hush)
end

return Narrator
