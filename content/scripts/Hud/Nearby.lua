--- The button under whoever is near enough to talk to, or whatever is near enough to gather.
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Sight = require "Logic/Sight"

local Nearby = require("Ui/Widget").Define "Nearby"

-- A little beyond the reach of a tap: the hero walks the last step.
local METRES = 4
local UNITS_PER_POINT = 1.5

-- The button's size, with the room between it and the feet above.
local WIDTH, DEPTH = 148, 66

-- What is to be read near the lower edge: a group of the HUD, and its area. The button stays above it.
local LINES = { Narration = "Narration", AutoSign = "AutoSign", ["Pointer/Hint"] = "Pointer/Hint/Slip" }

function Nearby:OnOpen()
  self.area, self.lines = self:Get(".", UiRect), {}
  for group, area in pairs(LINES) do
    self.lines[self.hud:Get(group, Group)] = self.hud:Get(area, UiRect)
  end
  self:OnClick("Use", function() CharacterView.Tap(self.id) end)
  self:BindKey("Use", Key.F)

  -- After the camera has moved.
  self:On(Looper.LateFrame, self.Follow)
end

function Nearby:OnFrame()
  local id, isTownsfolk = Sight.NearestToUse(Hero.isDead and 0 or METRES)
  if id ~= self.id then
    self.id = id
    self:Show("Use", id)
    local deed = isTownsfolk and "talk" or "gather"
    self:SetText("Use/Label", "hud." .. deed)
    Icons.Show(self:Get("Use/Icon", Image), "menu_" .. deed)
  end
end

function Nearby:Follow()
  if self.id then
    local place = CameraUtil.GetPositionInMainCamera(CharacterView.Position(self.id)) / UNITS_PER_POINT
    self.area.Position = Vector2(place.x, self:HeightAt(place))
  end
end

function Nearby:HeightAt(place)
  local height = place.y
  for group, area in pairs(self.lines) do
    local middle = group.Alpha > 0 and self.hud:MiddleOf(area, ".")
    if middle and math.abs(place.x - middle.x) < (area.Width + WIDTH) / 2 then
      height = math.max(height, middle.y + area.Height / 2 + DEPTH)
    end
  end
  return height
end

return Nearby
