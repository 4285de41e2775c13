--- Both ends of an offer between two heroes: the word that it has gone out, and the question that it puts.
local Prompts = require "Ui/Prompts"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Invitations = {}

--- Sends C2S_<subject>, and says that the hero of that name has been asked.
function Invitations.Send(subject, fields, name)
  Network.Ask(subject, fields, function(answer)
    if not Prompts.Refused(answer) then
      Prompts.Tip("company.asked", name)
    end
  end)
end

--- The function gets true or false. Nobody is asked while a map loads: the offer lapses.
function Invitations.Put(text, values, answered)
  if World.isStanding then
    Prompts.Ask {
      title = "company.title",
      text = text,
      values = values,
      confirm = "company.accept",
      confirmed = function() answered(true) end,
      cancel = "company.decline",
      cancelled = function() answered(false) end,
    }
  end
end

function Invitations.Announce(text, ...)
  Sound.Play "Notice"
  Prompts.Tip(text, ...)
end

return Invitations
