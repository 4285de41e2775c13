--- The hero's place in the story, which is one chain of quests: id (nil after the last), isAccepted and progress; and lastDone, the id before it.
--- Nothing is known before the server's log has come.
local Fields = require "Core/Fields"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"

local Quests = {
  TALK = 1, KILL = 2, GATHER = 3, USE = 4, ESCORT = 5, COPY = 6,

  Changed = Signal.New(),
  --- With the quest's row, when it is already behind the hero.
  Completed = Signal.New(),
  --- All that had been done for the present quest was in vain.
  Lost = Signal.New(),
}

local function moveTo(id, isAccepted, progress)
  Quests.isKnown, Quests.id, Quests.isAccepted, Quests.progress = true, id, isAccepted, progress or 0
  Quests.Changed:Raise()
end

local function idAfter(id)
  local following = Tables.Row("Quest", id).next
  return following ~= 0 and following or nil
end

-- It comes again after a reconnect, and then replaces all that was known.
local function onLog(log)
  local doing, progress = Fields.Numbers(log.doingQuests)
  local before = Quests.Current()
  Quests.lastDone = tonumber(log.doneQuests:match "%d+$")
  if doing then
    moveTo(doing, true, progress)
  elseif Quests.lastDone then
    moveTo(idAfter(Quests.lastDone), false)
  else
    moveTo(Tables.All("Quest")[1].ID, false)
  end

  -- The news of its end was lost with the link.
  if before and before.ID ~= Quests.id then
    Quests.Completed:Raise(before)
  end
end

local function onAccepted(answer)
  if not Prompts.Refused(answer) then
    moveTo(answer.questID, true)
  end
end

local function onProgress(message)
  for _, entry in ipairs(message.questInfo) do
    if entry.questID == Quests.id then
      moveTo(Quests.id, true, tonumber(entry.doingData))
      if Quests.progress == 0 then
        Quests.Lost:Raise()
      end
    end
  end
end

local function onCompleted(answer)
  if not Prompts.Refused(answer) then
    Sound.Play "QuestDone"
    Quests.lastDone = answer.questID
    moveTo(idAfter(answer.questID), false)
    Quests.Completed:Raise(Tables.Row("Quest", answer.questID))
  end
end

--- The present quest's row, or nil.
function Quests.Current()
  return Quests.id and Tables.Row("Quest", Quests.id)
end

--- Whether the quest is behind the hero.
function Quests.IsDone(id)
  local later = Quests.isKnown and idAfter(id)
  while later and later ~= Quests.id do
    later = idAfter(later)
  end
  return Quests.isKnown and later == Quests.id
end

function Quests.IsStoryOver()
  return Quests.isKnown and not Quests.id
end

--- The present quest's row if the hero is at work on its goal, and that is of this kind. Without a kind any will do.
function Quests.AtWork(goal)
  local quest = Quests.Current()
  local isOpen = quest and Quests.isAccepted and Quests.progress < (quest.count or 0)
  return isOpen and (not goal or quest.goal == goal) and quest or nil
end

--- The townsperson who waits for the hero, to offer the quest or to hear of it. Nil while there is work to do.
function Quests.Contact()
  local quest = Quests.Current()
  return quest and not Quests.AtWork() and (Quests.isAccepted and quest.receiver or not Quests.isAccepted and quest.giver) or nil
end

--- Takes the present quest from its giver, or reports to its receiver. The function hears whether the server agreed.
function Quests.Settle(done)
  local function answered(answer)
    done(not answer.error or answer.error.errorID == 0)
  end
  if Quests.isAccepted then
    Network.Ask("CompleteQuest", { questID = { Quests.id } }, answered)
  else
    Sound.Play "QuestAccepted"
    Network.Ask("AcceptQuest", { questID = Quests.id }, answered)
  end
end

function Quests.Reset()
  Quests.isKnown, Quests.id, Quests.lastDone, Quests.isAccepted, Quests.progress = false, nil, nil, false, 0
end

function Quests.Start()
  Network.Listen("S2C_CharacterQuestInfo", onLog)
  Network.Listen("S2C_AcceptQuest", onAccepted)
  Network.Listen("S2C_UpdateQuest", onProgress)
  Network.Listen("S2C_CompleteQuest", onCompleted)
end

return Quests
