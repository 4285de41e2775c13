--- Explains the button on which the pointer rests.
local Motion = require "Ui/Motion"

local Tooltip = require("Ui/Widget").Define "Tooltip"

local REST_SECONDS = 0.35
local GAP, HEAD, FOOT, SIDES = 10, 38, 12, 32
local WIDEST = 280

function Tooltip:OnOpen()
  self.group, self.area, self.story = self:Get(".", Group), self:Get(".", UiRect), self.hud:Get("Narration", Group)
end

function Tooltip:OnFrame()
  local hovered
  for _, entry in ipairs(self.hud.explained) do
    -- It would cover the story's words, which do not stay.
    hovered = entry.button.IsHovered and self.story.Alpha == 0 and entry or hovered
  end
  if hovered ~= self.hovered then
    self.hovered, self.group.Alpha = hovered, 0
    self:Stop "appear"
    if hovered then
      self:Start("appear", self.Appear, self, hovered)
    end
  end
end

function Tooltip:Appear(entry)
  Routine.WaitUnscaled(REST_SECONDS)
  if entry.button.IsHovered then
    local title, text = entry.describe(entry.argument)
    local heading, body = self:Get("Title", Text), self:Get("Body", Text)
    heading.Value, body.Value = title, text or ""
    local width = math.min(WIDEST, math.max(heading.Extent.x, body.Extent.x) + SIDES)
    self:StandBy(entry.button.Area, Vector2(width, HEAD + (text and body.Extent.y + FOOT or GAP)))
    Motion.Fade(self.group, 1, Motion.CLOSE)
  end
end

-- Above a button in the lower half of the screen, below any other, and never over the screen's edge.
function Tooltip:StandBy(button, size)
  local screen, middle = self.hud:Get(".", UiRect), self.hud:MiddleOf(button, ".")
  local reach, clearance = screen.Width / 2 - size.x / 2 - GAP, button.Height / 2 + GAP
  self.area.Size = size
  self.area.Position = Vector2(math.max(-reach, math.min(middle.x, reach)), middle.y + (middle.y < 0 and clearance or -clearance - size.y))
end

return Tooltip
