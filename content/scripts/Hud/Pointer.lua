--- The guide's words on a slip of paper, with a ring and an arrow at the button that they are about; and the way out of the tutorial.
local Copy = require "Logic/Copy"
local Guide = require "Logic/Guide"
local Hud = require "Ui/Hud"
local Motion = require "Ui/Motion"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Pointer = require("Ui/Widget").Define "Pointer"

local RING_MARGIN, ARROW_HEIGHT, ABOVE_THE_BUTTONS = 40, 56, 200

-- At the left edge: where the story's tracker would be, or under it.
local SCREEN_MARGIN, BESIDE_THE_TEAM, TOP_IN_COPIES, TOP = 16, 240, 148, 304

-- The slip's width, and its least height.
local WIDE, NARROW, HEIGHT, WORDS_MARGINS = 440, 344, 96, Vector2(114, 36)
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

-- What is about a button is said in a fight, and that needs the middle of the screen. So does the whole lesson.
function Pointer:PlaceSlip(isAside)
  local screen, slip, words = self:Get("Hint", UiRect), self:Get("Hint/Slip", UiRect), self:Get("Hint/Slip/Words", Text)
  local width = isAside and NARROW or WIDE
  words.Area.Size = Vector2(width - WORDS_MARGINS.x, screen.Height)
  words.Area.Size = Vector2(width - WORDS_MARGINS.x, words.Extent.y)
  slip.Size = Vector2(width, math.max(HEIGHT, words.Extent.y + WORDS_MARGINS.y))
  if isAside then
    local left = not World.IsCopy() and self.hud:Find("TeamList/Box").ActiveSelf and BESIDE_THE_TEAM or SCREEN_MARGIN
    local top = World.IsCopy() and TOP_IN_COPIES or TOP
    slip.Position = Vector2(left + (width - screen.Width) / 2, (screen.Height - slip.Height) / 2 - top)
  else
    slip.Position = Vector2(0, ABOVE_THE_BUTTONS - screen.Height / 2)
  end
end

function Pointer:PointAt(button)
  self:PlaceSlip(button or World.copyId == World.TUTORIAL)
  self:Show("Hint/Ring", button)
  self:Show("Hint/Arrow", button)
  if not button then
    return
  end

  local area = button:GetComponent(UiRect)
  local middle = self:MiddleOf(area, "Hint")
  local ring, arrow, size = self:Get("Hint/Ring", UiRect), self:Get("Hint/Arrow", UiRect), area.Width + RING_MARGIN
  local top = middle.y + size / 2
  ring.Position, ring.Size = middle, Vector2(size, size)
  self:Start("beat", Motion.Swing, BEAT_SECONDS, function(swing)
    arrow.Position = Vector2(middle.x, top + ARROW_HEIGHT / 2 + ARROW_SWING * swing)
    ring.Transform.LocalScale = Vector3(1, 1, 1) * (1 - RING_SWING * swing)
  end)
end

return Pointer
