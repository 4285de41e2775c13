--- The three ways to address the player from anywhere: a question, a tip, and the sign that we are waiting.
local Panels = require "Ui/Panels"
local Problems = require "Logic/Problems"
local Sound = require "Core/Sound"

local Prompts = {}

--- See DialogPanel for the fields.
function Prompts.Ask(dialog)
  Prompts.StopWaiting()
  Panels.Open("Dialog", dialog)
end

--- A dialog with one button.
function Prompts.Tell(text)
  Prompts.Ask { text = text, cancel = false }
end

--- A line that fades by itself.
function Prompts.Tip(text, ...)
  local tips = Panels.Find "Tips"
  if tips then
    tips:Say(text, ...)
  end
end

--- Whether the server's answer is a refusal. If so, a tip says why.
function Prompts.Refused(answer)
  if Problems.Of(answer) then
    Sound.Play "Error"
    Prompts.Tip(Problems.Of(answer))
    return true
  end
  return false
end

--- Nothing can be touched or typed until StopWaiting.
function Prompts.Wait(text)
  local wait = Panels.Find "Wait"
  if wait then
    wait:Begin(text)
  end
end

function Prompts.StopWaiting()
  local wait = Panels.Find "Wait"
  if wait then
    wait:End()
  end
end

return Prompts
