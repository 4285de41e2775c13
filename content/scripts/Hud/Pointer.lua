--- The guide's words on a slip of paper, over the button that they are about; and the way out of the tutorial.
local Copy = require "Logic/Copy"
local Guide = require "Logic/Guide"
local Hud = require "Ui/Hud"
local Motion = require "Ui/Motion"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Pointer = require("Ui/Widget").Define "Pointer"

local RING_MARGIN, ARROW_HEIGHT, SCREEN_MARGIN, ABOVE_THE_BUTTONS = 40, 56, 16, 200
local BEAT_SECONDS, ARROW_SWING, RING_SWING = 0.9, 6, 0.05

function Pointer:OnOpen()
  self:Show("Skip", World.copyId == World.TUTORIAL)
  self:OnClick("Skip", Copy.Leave)
  self:Listen(Guide.Changed, self.Refresh)
  self:Refresh()
end

function Pointer:Refresh()
  self:Start("show", function()
    -- Words and button change one after the other, within one frame.
    Routine.NextFrame()
    local group = self:Get("Hint", Group)
    Motion.Fade(group, 0, Motion.CLOSE)
    self:Stop "beat"
    if Guide.text then
      self:SetText("Hint/Slip/Words", Guide.text)
      self:PointAt(Guide.button and Hud.Find(Guide.button))
      Sound.Play "Tab"
      Motion.Fade(group, 1, Motion.OPEN)
    end
  end)
end

function Pointer:PointAt(button)
  local screen, slip = self:Get("Hint", UiRect), self:Get("Hint/Slip", UiRect)
  self:Show("Hint/Ring", button)
  self:Show("Hint/Arrow", button)
  if not button then
    slip.Position = Vector2(0, ABOVE_THE_BUTTONS - screen.Height / 2)
    return
  end

  local area = button:GetComponent(UiRect)
  local middle = self:MiddleOf(area, "Hint")
  local ring, arrow, size = self:Get("Hint/Ring", UiRect), self:Get("Hint/Arrow", UiRect), area.Width + RING_MARGIN
  local top, farthest = middle.y + size / 2, (screen.Width - slip.Width) / 2 - SCREEN_MARGIN
  ring.Position, ring.Size = middle, Vector2(size, size)
  slip.Position = Vector2(math.max(-farthest, math.min(middle.x, farthest)), top + ARROW_HEIGHT + (slip.Height + SCREEN_MARGIN) / 2)
  self:Start("beat", Motion.Swing, BEAT_SECONDS, function(swing)
    arrow.Position = Vector2(middle.x, top + ARROW_HEIGHT / 2 + ARROW_SWING * swing)
    ring.Transform.LocalScale = Vector3(1, 1, 1) * (1 - RING_SWING * swing)
  end)
end

return Pointer
