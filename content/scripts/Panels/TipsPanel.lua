--- One line that fades by itself. A new tip takes the place of the last.
local Motion = require "Ui/Motion"
local Panels = require "Ui/Panels"

local TipsPanel = require("Ui/Panel").Define "Tips"
TipsPanel.isOverlay = true

local SHOWN_SECONDS = 3
local MARGINS = Vector2(56, 24)

-- From the screen's bottom: over the HUD's buttons, but below those of a window in play.
local ABOVE_THE_HUD, BELOW_A_WINDOW = 116, 8

function TipsPanel:OnOpen()
  self.group, self.area = self:Get("Tip", Group), self:Get("Tip", UiRect)
  self:On(Looper.Frame, self.KeepClear)
end

-- A window may open or close while the tip is there.
function TipsPanel:KeepClear()
  local hud = Panels.Find "Hud"
  local isBelow = hud ~= nil and not Panels.IsOnTop(hud)
  if isBelow ~= self.isBelow then
    self.isBelow, self.area.Offset = isBelow, Vector2(0, isBelow and -BELOW_A_WINDOW or -ABOVE_THE_HUD)
  end
end

function TipsPanel:Say(text, ...)
  self:SetText("Tip/Text", text, ...)
  self.area.Size = self:Get("Tip/Text", Text).Extent + MARGINS
  self:Start("fade", function()
    Motion.Fade(self.group, 1, Motion.OPEN)
    Routine.WaitUnscaled(SHOWN_SECONDS)
    Motion.Fade(self.group, 0, Motion.BAR)
  end)
end

return TipsPanel
