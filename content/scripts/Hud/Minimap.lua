--- The land around the hero, with those who are in sight. A click opens the big map.
local Hero = require "Logic/Hero"
local MapMarks = require "Ui/MapMarks"
local Panels = require "Ui/Panels"
local Sight = require "Logic/Sight"
local Signpost = require "Logic/Story/Signpost"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Minimap = require("Ui/Widget").Define "Minimap"

local METRES_ACROSS = 64
local MARKS_REACH, HERO_REACH = 68, 56
local SECONDS_BETWEEN_MARKS = 0.1

-- Where a map has no land: meadow around the open country, and air around a copy.
local MEADOW, AIR = Color.Parse "#667c48", Color.Parse "#b4bfd9"

local function clamp(value, reach)
  return math.max(-reach, math.min(value, reach))
end

function Minimap:OnOpen()
  self.picture, self.snapshot = self:Get("Picture", RawImage), self:Get("Picture", MapSnapshot)
  self.snapshot.Background = World.IsCopy() and AIR or MEADOW
  self.share = math.min(METRES_ACROSS / self.snapshot.Metres, 1)
  self.points = self.picture.Area.Width / self.share
  self.marks, self.sheet, self.arrow = MapMarks.New(self, "Marks", self.points), self:Get("Marks", UiRect), self:Get("Hero", UiRect)
  self.signpost, self.due = MapMarks.New(self, "Story", self.points), 0
  self:OnClick(".", function() Panels.Open "BigMap" end)
  self:Listen(Texts.Changed, self.ShowPlace)
  self:ShowPlace()
end

function Minimap:ShowPlace()
  self:SetText("Place", World.HasLines(World.copy) and "hud.place_and_line" or "hud.place", World.copy.name, World.line)
end

function Minimap:OnFrame(seconds)
  if not alive(Hero.node) then
    return
  end

  -- At the picture's edge the view stops, and the arrow goes on alone.
  local hero, corner = self.marks:PlaceOf(Hero.Position()), 0.5 - self.share / 2
  local middle = Vector2(clamp(hero.x, corner * self.points), clamp(hero.y, corner * self.points))
  local way = hero - middle
  middle = middle + way * math.max(0, 1 - HERO_REACH / math.max(way:Length(), 1))
  self.picture.Uv = Rect(corner + middle.x / self.points, corner + middle.y / self.points, self.share, self.share)
  self.sheet.Position, self.arrow.Position = -middle, hero - middle
  MapMarks.Aim(self.arrow.Transform, Hero.node.Transform)
  self:DrawSignpost(middle)
  self.due = self.due - seconds
  if self.due <= 0 then
    self.due = SECONDS_BETWEEN_MARKS
    self:DrawMarks(middle)
  end
end

function Minimap:DrawMarks(middle)
  local marks = self.marks
  local function put(mark, place)
    if (place.x - middle.x) ^ 2 + (place.y - middle.y) ^ 2 < MARKS_REACH ^ 2 then
      marks:Put(mark, place)
    end
  end
  for _, landmark in ipairs(Sight.landmarks) do
    if landmark.mark == "minimap_portal" then
      put(landmark.mark, marks:PlaceOf(landmark.position))
    end
  end
  Sight.ForEach(function(mark, id) put(mark, marks:PlaceOfCharacter(id)) end)
  marks:Finish()
end

-- A goal beyond the rim waits on the rim.
function Minimap:DrawSignpost(middle)
  local goal, mark = Signpost.Goal()
  if goal then
    local way = self.marks:PlaceOf(goal) - middle
    self.signpost:Put(mark, way * math.min(1, MARKS_REACH / math.max(way:Length(), 1)))
  end
  self.signpost:Finish()
end

return Minimap
