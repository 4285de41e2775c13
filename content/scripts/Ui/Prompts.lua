--- The three ways to address the player from anywhere: a question, a tip, and the sign that we are waiting.
local Panels = require "Ui/Panels"

local Prompts = {}

--- See DialogPanel for the fields.
function Prompts.Ask(dialog)
  Prompts.StopWaiting()
  Panels.Open("Dialog", dialog)
end

--- A dialog with one button.
function Prompts.Tell(text, confirmed)
  Prompts.Ask { text = text, confirmed = confirmed, cancel = false }
end

--- A line that fades by itself.
function Prompts.Tip(text, ...)
  local tips = Panels.Find "Tips"
  if tips then
    tips:Say(text, ...)
  end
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
