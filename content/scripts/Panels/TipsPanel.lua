--- One line that fades by itself. A new tip takes the place of the last.
local Motion = require "Ui/Motion"

local TipsPanel = require("Ui/Panel").Define "Tips"
TipsPanel.isOverlay = true

local SHOWN_SECONDS = 3
local MARGINS = Vector2(56, 24)

function TipsPanel:OnOpen()
  self.group = self:Get("Tip", Group)
end

function TipsPanel:Say(text, ...)
  self:SetText("Tip/Text", text, ...)
  self:Get("Tip", UiRect).Size = self:Get("Tip/Text", Text).Extent + MARGINS
  self:Start("fade", function()
    Motion.Fade(self.group, 1, Motion.OPEN)
    Routine.WaitUnscaled(SHOWN_SECONDS)
    Motion.Fade(self.group, 0, Motion.BAR)
  end)
end

return TipsPanel
