--- A changing number of small pictures on a map: copies of a hidden "Mark", used again from one drawing to the next.
local Icons = require "Ui/Icons"

local MapMarks = {}
MapMarks.__index = MapMarks

-- CameraUtil measures the map's square in these units, from its middle.
local SIDE = 1080

--- The whole map is that many points wide.
function MapMarks.New(owner, path, points)
  return setmetatable({ owner = owner, path = path, scale = points / SIDE, marks = {}, used = 0, shown = 0 }, MapMarks)
end

--- Points from the map's middle.
function MapMarks:PlaceOf(position)
  return CameraUtil.GetPositionInCaptureMap(position.x, position.y, position.z) * self.scale
end

function MapMarks:PlaceOfCharacter(id)
  return CameraUtil.GetPositionInCaptureMapByObjID(id) * self.scale
end

function MapMarks:WorldPositionOf(place)
  local pixels = place * (Screen.Height / SIDE / self.scale)
  return CameraUtil.GetWorldPositionFromCaptureMap(Screen.Width / 2 + pixels.x, Screen.Height / 2 + pixels.y)
end

--- Turns an arrow that points up as the hero is turned.
function MapMarks.Aim(arrow, hero)
  arrow.LocalEulerAngles = Vector3(0, 0, CameraUtil.GetCaptureMapCameraRotateAngleY() - hero.EulerAngles.y)
end

function MapMarks:Put(icon, place)
  self.used = self.used + 1
  local mark = self.marks[self.used]
  if not mark then
    local node = self.owner:Find(self.owner:Copy(self.path .. "/Mark", self.used))
    mark = { node = node, area = node:GetComponent(UiRect), image = node:GetComponent(Image) }
    self.marks[self.used] = mark
  end
  if mark.icon ~= icon then
    mark.icon = icon
    Icons.Show(mark.image, icon)
  end
  mark.area.Position = place
end

--- Shows what has been put since the last call, and no other.
function MapMarks:Finish()
  for place = math.min(self.used, self.shown) + 1, math.max(self.used, self.shown) do
    self.marks[place].node:SetActive(place <= self.used)
  end
  self.shown, self.used = self.used, 0
end

return MapMarks
