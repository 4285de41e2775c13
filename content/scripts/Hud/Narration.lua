--- A line or two on what a finished step has brought about.
local Motion = require "Ui/Motion"
local Narrator = require "Logic/Story/Narrator"

local Narration = require("Ui/Widget").Define "Narration"

function Narration:OnOpen()
  self.group = self:Get(".", Group)
  self:Listen(Narrator.Speaks, self.Tell)
end

function Narration:Tell(words)
  self:SetPlainText("Words", words)
  self:Start("fade", function()
    Motion.Fade(self.group, 1, Motion.BAR)
    Routine.WaitUnscaled(Narrator.SECONDS - Motion.BAR - Motion.SCENE)
    Motion.Fade(self.group, 0, Motion.SCENE)
  end)
end

return Narration
