--- The button under whoever is near enough to talk to, or whatever is near enough to gather.
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Sight = require "Logic/Sight"

local Nearby = require("Ui/Widget").Define "Nearby"

-- A little beyond the reach of a tap: the hero walks the last step.
local METRES = 4
local UNITS_PER_POINT = 1.5

function Nearby:OnOpen()
  self.area = self:Get(".", UiRect)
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
    self.area.Position = Vector2(place.x, place.y)
  end
end

return Nearby
