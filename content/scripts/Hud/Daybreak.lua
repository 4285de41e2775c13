--- The story ends at night, and the hero goes on in daylight: a dark moment between the two says that it is the next morning.
local Motion = require "Ui/Motion"
local Narrator = require "Logic/Story/Narrator"

local Daybreak = require("Ui/Widget").Define "Daybreak"

local READ_SECONDS, FADE_SECONDS = 2.2, 1.6

function Daybreak:OnOpen()
  self:Listen(Narrator.Dawned, self.Break)
end

function Daybreak:Break()
  local night, words = self:Get(".", Group), self:Get("Words", Group)
  night.Alpha, words.Alpha = 1, 0
  self:Start("break", function()
    Motion.Fade(words, 1, Motion.SCENE)
    Routine.WaitUnscaled(READ_SECONDS)
    Motion.Fade(night, 0, FADE_SECONDS)
  end)
end

return Daybreak
