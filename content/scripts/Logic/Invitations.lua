--- Both ends of an offer between two heroes: the word that it has gone out, and the question that it puts.
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Invitations = {}

-- As long as the server keeps an offer open.
local SECONDS_OPEN = 60

local questions, asking

--- Sends C2S_<subject>, and says that the hero of that name has been asked.
function Invitations.Send(subject, fields, name)
  Network.Ask(subject, fields, function(answer)
    if not Prompts.Refused(answer) then
      Prompts.Tip("company.asked", name)
    end
  end)
end

-- Whatever takes the question from the screen unanswered, a change of map or another dialog, only interrupts it.
local function askInTurn()
  while questions[1] do
    Routine.WaitUntil(function() return World.isStanding and not Panels.IsOpen "Dialog" end)
    if questions[1].askedAt + SECONDS_OPEN < Time.UnscaledNow then
      table.remove(questions, 1)
    else
      Prompts.Ask(questions[1])
      Routine.WaitUntil(function() return not Panels.IsOpen "Dialog" end)
    end
  end
  asking = nil
end

--- The function gets true or false. One question is put at a time.
function Invitations.Put(text, values, answered)
  local function answer(agrees)
    return function()
      table.remove(questions, 1)
      answered(agrees)
    end
  end
  table.insert(questions, {
    title = "company.title",
    text = text,
    values = values,
    confirm = "company.accept",
    confirmed = answer(true),
    cancel = "company.decline",
    cancelled = answer(false),
    askedAt = Time.UnscaledNow,
  })
  asking = asking or Routine.Start(askInTurn)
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
