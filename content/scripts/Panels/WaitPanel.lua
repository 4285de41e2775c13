--- Covers everything while the server is asked. It shows itself only when the answer is not quick.
local Motion = require "Ui/Motion"

local WaitPanel = require("Ui/Panel").Define "Wait"
WaitPanel.isOverlay = true

local UNSEEN_SECONDS = 0.3
local SWAY_DEGREES, SWAY_SECONDS = 10, 1.7

local function sway(lantern)
  Motion.Swing(SWAY_SECONDS, function(swing)
    lantern.LocalEulerAngles = Vector3(0, 0, SWAY_DEGREES * swing)
  end)
end

function WaitPanel:OnOpen()
  self.cover = self:Get("Cover", Group)
end

function WaitPanel:Begin(text)
  self:SetText("Cover/Sign/Text", text)
  if self.isWaiting then
    return
  end
  self.isWaiting, self.cover.Alpha = true, 0
  self:Show("Cover", true)
  self:Start("sway", sway, self:Find("Cover/Sign/Lantern").Transform)
  self:Start("fade", function()
    Routine.WaitUnscaled(UNSEEN_SECONDS)
    Motion.Fade(self.cover, 1, Motion.OPEN)
  end)
end

function WaitPanel:End()
  self.isWaiting = false
  self:Stop "sway"
  self:Stop "fade"
  self:Show("Cover", false)
end

return WaitPanel
