--- The whole map with its lines. A click sends the hero there, along the dots.
local AutoPlay = require "Logic/AutoPlay"
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Icons = require "Ui/Icons"
local MapMarks = require "Ui/MapMarks"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Sight = require "Logic/Sight"
local Signpost = require "Logic/Story/Signpost"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local BigMapPanel = require("Ui/Panel").Define "BigMap"

local MAP, SIDE = "Window/Map", "Window/Side/"
local LEGEND = { "player", "story", "team", "other_player", "townsfolk", "monster", "boss", "gather", "portal" }
local LEGEND_STEP, LINE_STEP, MOST_LINES = 26, 52, 4
local EDGE = 4
local DOT_STEP, SNAP_POINTS = 11, 14
local MARK_HALF = Vector2(8, 8)

-- Two names on one line need a wide gap, or they read as one.
local NAME_MARGIN, NAME_HALF = 5, 9
local SIDES = {
  Vector2(0, -1), Vector2(0, 1), Vector2(1, 0), Vector2(-1, 0),
  Vector2(0.5, -1), Vector2(-0.5, -1), Vector2(0.5, 1), Vector2(-0.5, 1),
}
local FORGIVEN_METRES, ARRIVED_METRES = 14, 4
local QUIET_BELOW = 0.5

-- Outside copies the wave file marks these, also where they are out of sight.
local LANDMARKED = { minimap_townsfolk = true, minimap_monster = true, minimap_boss = true, minimap_gather = true }

local function distance(a, b)
  return (a - b):Length()
end

local function clamp(value, reach)
  return math.max(-reach, math.min(value, reach))
end

local function isWithin(area, point)
  return math.abs(point.x - area.at.x) <= area.half.x and math.abs(point.y - area.at.y) <= area.half.y
end

-- Beside the mark, as far as the map reaches.
local function findRoom(taken, mark, half, edge)
  for _, side in ipairs(SIDES) do
    local at = mark + side * (half + MARK_HALF + Vector2(2, 2))
    at = Vector2(clamp(at.x, edge - half.x), clamp(at.y, edge - half.y))
    local isFree = true
    for _, other in ipairs(taken) do
      isFree = isFree and (math.abs(at.x - other.at.x) > half.x + other.half.x or math.abs(at.y - other.at.y) > half.y + other.half.y)
    end
    if isFree then
      return at
    end
  end
  return mark + SIDES[1] * 2 * MARK_HALF
end

function BigMapPanel:OnOpen()
  Sound.Play "Open"
  self:SetPlainText("Window/Title/Caption", World.copy.name)
  self.map = self:Get(MAP, UiRect)
  self:Get(MAP, RawImage).Texture = Hud.Find("Picture"):GetComponent(RawImage).Texture
  self.marks, self.path = MapMarks.New(self, MAP .. "/Marks", self.map.Width), MapMarks.New(self, MAP .. "/Path", self.map.Width)
  self.story, self.dots = MapMarks.New(self, MAP .. "/Story", self.map.Width), {}
  self:WriteNames()
  self:WriteLegend()
  self:OnClick(MAP, self.WalkToPointer)
  self:OnClick("Window/Close", self.OnEscape)
  self:OnClick(SIDE .. "Home", function() World.Travel(World.TOWN) end)
  self:Show(SIDE .. "Home", not World.IsCopy() and World.copyId ~= World.TOWN)
  self:Show(SIDE .. "Lines", World.HasLines(World.copy))
  if World.HasLines(World.copy) then
    Network.Ask("MapLineInfo", { metaMapId = World.copyId }, function(answer) return self.closed or self:ListLines(answer.lines) end)
  end
  table.insert(self.endings, Notifications.Listen("map_thumbnails_show_path", nil, function(corners) self.corners = corners end))
  table.insert(self.endings, Notifications.Listen("Prompt", "Tip", function() self.isExplained = true end))
  self:On(Looper.Frame, self.Draw)
  self:Draw()
end

-- A name stands below its mark, or on the first other side where it covers no mark and no name.
function BigMapPanel:WriteNames()
  local taken = {}
  self.names = {}
  for place, landmark in ipairs(Sight.landmarks) do
    taken[place] = { at = self.marks:PlaceOf(landmark.position), half = MARK_HALF }
  end
  for place, landmark in ipairs(Sight.landmarks) do
    local name = Sight.NameOf(landmark)
    if name then
      local path = self:Copy(MAP .. "/Name", place)
      self:SetPlainText(path, name)
      local half = Vector2(self:Get(path, Text).Extent.x / 2 + NAME_MARGIN, NAME_HALF)
      table.insert(taken, { at = findRoom(taken, taken[place].at, half, self.map.Width / 2 - EDGE), half = half })
      self:Get(path, UiRect).Position = taken[#taken].at
      self.names[landmark] = taken[#taken]
    end
  end
end

function BigMapPanel:MarkStory()
  local goal, mark = Signpost.Goal()
  if goal then
    self.story:Put(mark, self.story:PlaceOf(goal))
  end
  self.story:Finish()
end

function BigMapPanel:WriteLegend()
  for place, mark in ipairs(LEGEND) do
    local path = self:Copy(SIDE .. "Legend", place)
    local area = self:Get(path, UiRect)
    area.Offset = Vector2(area.Offset.x, (World.HasLines(World.copy) and area.Offset.y or LEGEND_STEP) + (place - 1) * LEGEND_STEP)
    Icons.Show(self:Get(path, Image), mark == "story" and "quest_available" or "minimap_" .. mark)
    self:SetText(path .. "/Meaning", "map.mark." .. mark)
  end
end

function BigMapPanel:ListLines(lines)
  for place = 1, math.min(#lines, MOST_LINES) do
    local line, taken = lines[place].key, lines[place].value
    local path = self:Copy(SIDE .. "Line", place)
    local area = self:Get(path, UiRect)
    area.Offset = area.Offset + Vector2(0, (place - 1) * LINE_STEP)
    self:SetText(path .. "/Label", "map.line", line)
    local state = line == World.line and "here" or taken >= 1 and "full" or taken < QUIET_BELOW and "quiet" or "busy"
    self:SetText(path .. "/State", "map.line." .. state)
    self:Get(path, Button).Interactable = state ~= "full"
    self:Get(path, Button).IsChosen = line == World.line
    self:OnClick(path, function() return line == World.line or World.ChangeLine(line) end)
  end
end

function BigMapPanel:Draw()
  if not alive(Hero.node) then
    return
  end
  local marks, hero = self.marks, self.marks:PlaceOf(Hero.Position())
  self:Get(MAP .. "/Hero", UiRect).Position = hero
  MapMarks.Aim(self:Find(MAP .. "/Hero").Transform, Hero.node.Transform)
  for _, landmark in ipairs(Sight.landmarks) do
    marks:Put(landmark.mark, marks:PlaceOf(landmark.position))
  end
  Sight.ForEach(function(mark, id)
    if World.IsCopy() or not LANDMARKED[mark] then
      marks:Put(mark, marks:PlaceOfCharacter(id))
    end
  end)
  marks:Finish()
  self:MarkStory()
  self:DrawPath(hero)
end

-- A dot goes when the next one has become the nearer.
function BigMapPanel:DrawPath(hero)
  local dots = AutoPlay.isOn and self.dots or {}
  while dots[2] and distance(dots[2], hero) <= distance(dots[1], hero) + DOT_STEP / 2 do
    table.remove(dots, 1)
  end
  for _, dot in ipairs(dots) do
    self.path:Put("news", dot)
  end
  self.path:Finish()
  self:Show(MAP .. "/Goal", dots[1])
end

-- A name stands for its mark, unless another mark is nearer.
function BigMapPanel:LandmarkAt(point)
  local named
  for _, landmark in ipairs(Sight.landmarks) do
    if distance(self.marks:PlaceOf(landmark.position), point) < SNAP_POINTS then
      return landmark
    end
    local name = self.names[landmark]
    named = name and isWithin(name, point) and landmark or named
  end
  return named
end

function BigMapPanel:WalkToPointer()
  local goal = CameraUtil.ScreenPointToLocalPointInRectangle(self.map, Input.PointerPosition.x, Input.PointerPosition.y)
  local landmark = self:LandmarkAt(goal)
  local target = HeroView.GroundNear(landmark and Sight.DoorstepOf(landmark) or self.marks:WorldPositionOf(goal), FORGIVEN_METRES)

  -- The answer comes inside the call, or not at all; so does the reason of a refusal.
  self.corners, self.isExplained = nil, false
  Notifications.Send("Map", "MapThumbnailsCalculatePath", Fields.Join(target.x, target.z))
  if self.corners then
    self:LayDots(self.marks:PlaceOf(target))
  elseif not self.isExplained and distance(target, Hero.Position()) > ARRIVED_METRES then
    Prompts.Tip "map.no_way"
  end
end

-- The corners are a dozen metres apart; more dots go between them.
function BigMapPanel:LayDots(goal)
  local from = self.marks:PlaceOf(Hero.Position())
  self.dots = {}
  for place = 1, #self.corners + 1 do
    local to = self.corners[place] and self.marks:PlaceOf(self.corners[place]) or goal
    local count = math.max(1, math.floor(distance(from, to) / DOT_STEP + 0.5))
    for step = 1, count do
      table.insert(self.dots, from + (to - from) * (step / count))
    end
    from = to
  end
  self:Get(MAP .. "/Goal", UiRect).Position = goal
end

function BigMapPanel:OnEscape()
  Sound.Play "Close"
  self:Close()
end

return BigMapPanel
