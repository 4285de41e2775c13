--- Explains the button on which the pointer rests, or whose key has just been pressed in vain.
local Motion = require "Ui/Motion"

local Tooltip = require("Ui/Widget").Define "Tooltip"

local REST_SECONDS, ANSWER_SECONDS = 0.35, 3
local GAP, HEAD, FOOT, SIDES = 10, 38, 12, 32
local WIDEST = 280

function Tooltip:OnOpen()
  self.group, self.area, self.story = self:Get(".", Group), self:Get(".", UiRect), self.hud:Get("Narration", Group)
  self.modes = self.hud:Find "FightMode/List"
  self.secondsLeft = 0
end

function Tooltip:OnFrame(seconds)
  self:HearRefusal(seconds)
  local wanted = self.answer
  for _, entry in ipairs(self.hud.explained) do
    wanted = wanted or entry.button.IsHovered and entry
  end

  -- It would cover the story's words, which do not stay, or the list that its button has opened.
  wanted = self.story.Alpha == 0 and not self.modes.ActiveSelf and wanted or nil
  if wanted ~= self.explained then
    self.explained, self.group.Alpha = wanted, 0
    self:Stop "appear"
    if wanted then
      self:Start("appear", self.Appear, self, wanted)
    end
  end
end

-- Pressed again, the key only keeps its answer up.
function Tooltip:HearRefusal(seconds)
  self.secondsLeft = self.secondsLeft - seconds
  for _, entry in ipairs(self.hud.explained) do
    local button = entry.button
    if button == self.hud.refused and button.Node.ActiveInHierarchy and not (entry.isPlain and entry.isPlain(entry.argument)) then
      self.answer, self.secondsLeft = entry, ANSWER_SECONDS
    end
  end
  self.hud.refused = nil
  if self.secondsLeft <= 0 or not self.hud.hasKeys then
    self.answer = nil
  end
end

function Tooltip:Appear(entry)
  if entry ~= self.answer then
    Routine.WaitUnscaled(REST_SECONDS)
  end
  if entry == self.answer or entry.button.IsHovered then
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
