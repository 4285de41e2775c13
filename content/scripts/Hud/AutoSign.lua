--- Says that the hero fights or travels by themselves.
local AutoPlay = require "Logic/AutoPlay"
local Errand = require "Logic/Story/Errand"
local Motion = require "Ui/Motion"
local Team = require "Logic/Team"

local AutoSign = require("Ui/Widget").Define "AutoSign"

-- A short walk after a click needs no sign.
local WALK_UNSEEN_SECONDS = 2.5
local DEGREES_A_SECOND = 120

function AutoSign:OnOpen()
  self.group, self.icon, self.angle = self:Get(".", Group), self:Find("Icon").Transform, 0
  self:Listen(AutoPlay.Changed, self.Refresh)
  self:Listen(Errand.Changed, self.Refresh)
  self:Listen(Team.Changed, self.Write)
  self:Refresh()
end

local function isFighting()
  return AutoPlay.isFighting or Errand.isFighting
end

-- While it fades, the old words stay.
function AutoSign:Write()
  if AutoPlay.isOn then
    local leader = HeroView.IsFollowing and Team.Leader()
    self:SetText("Text", isFighting() and "hud.auto.fighting" or leader and "hud.auto.following" or "hud.auto.walking", leader and leader.teamerName)
  end
end

function AutoSign:Refresh()
  self:Start("fade", function()
    -- A change of mode passes through "off" within one frame.
    Routine.NextFrame()
    if not AutoPlay.isOn then
      return Motion.Fade(self.group, 0, Motion.BAR)
    end
    self:Write()
    Routine.WaitUnscaled(isFighting() and 0 or WALK_UNSEEN_SECONDS)
    Motion.Fade(self.group, 1, Motion.BAR)
  end)
end

function AutoSign:OnFrame(seconds)
  if AutoPlay.isOn then
    self.angle = (self.angle - DEGREES_A_SECOND * seconds) % 360
    self.icon.LocalEulerAngles = Vector3(0, 0, self.angle)
  end
end

return AutoSign
