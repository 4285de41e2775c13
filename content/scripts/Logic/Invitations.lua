--- Both ends of an offer between two heroes: the word that it has gone out, and the question that it puts.
local Copy = require "Logic/Copy"
local Fight = require "Logic/Fight"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Invitations = {}

-- On the screen.
local SECONDS_TO_ANSWER = 60

local SECONDS_AFTER_A_FIGHT = 1

local questions, asking

--- Sends C2S_<subject>, and says that the hero of that name has been asked.
function Invitations.Send(subject, fields, name)
  Network.Ask(subject, fields, function(answer)
    if not Prompts.Refused(answer) then
      Prompts.Tip("company.asked", name)
    end
  end)
end

-- A question takes the keys: from whoever fights or soon will, and from the cards at a copy's end. A cutscene hides it.
local function isTimeToAsk()
  return World.isStanding and Copy.IsPeaceful() and Fight.SecondsOfPeace() >= SECONDS_AFTER_A_FIGHT
    and LuaHelper.GetPanelManager().GuiCamera.Enabled
end

local function isOpen(question)
  return question.secondsLeft > 0 and question.wording()
end

-- Whatever takes it from the screen unanswered, a blow, a change of map or another dialog, only interrupts it.
local function ask(question)
  question.text = question.wording()
  Prompts.Ask(question)
  while Panels.IsOpen "Dialog" do
    local _, seconds = Routine.NextFrame()
    local panel = Panels.Find "Dialog"
    if panel and panel.dialog == question then
      question.secondsLeft = question.secondsLeft - seconds
      if not (isOpen(question) and isTimeToAsk()) then
        panel:Close()
      end
    end
  end
end

local function askInTurn()
  while questions[1] do
    local question = questions[1]
    Routine.WaitUntil(function() return not isOpen(question) or isTimeToAsk() and not Panels.IsOpen "Dialog" end)
    if isOpen(question) then
      ask(question)
    else
      table.remove(questions, 1)
    end
  end
  asking = nil
end

local function newQuestion(values)
  local question = { isUnbidden = true, title = "company.title", values = values, confirm = "company.accept", cancel = "company.decline" }
  local function answer(agrees)
    return function()
      table.remove(questions, 1)
      question.answered(agrees)
    end
  end
  question.confirmed, question.cancelled = answer(true), answer(false)
  table.insert(questions, question)
  return question
end

local function find(text, values)
  for _, question in ipairs(questions) do
    if question.text == text and table.concat(question.values, "\n") == table.concat(values, "\n") then
      return question
    end
  end
end

--- The function answered gets true or false. One question is put at a time, and one that is asked again only begins anew.
--- The function wording returns a key of the locales for as long as there is something to answer.
function Invitations.Put(wording, values, answered)
  if wording() then
    local question = find(wording(), values) or newQuestion(values)
    question.text, question.wording, question.answered, question.secondsLeft = wording(), wording, answered, SECONDS_TO_ANSWER
    asking = asking or Routine.Start(askInTurn)
  end
end

function Invitations.Announce(text, ...)
  Sound.Play "Notice"
  Prompts.Tip(text, ...)
end

function Invitations.Reset()
  Routine.Stop(asking)
  questions, asking = {}, nil
end

return Invitations
