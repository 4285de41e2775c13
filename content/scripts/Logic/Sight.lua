--- What the two maps show: the characters in sight, and the places that the map's wave file knows.
local json = require "cjson"
local Fields = require "Core/Fields"
local Notifications = require "Core/Notifications"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Sight = {}

local TOWNSFOLK, MONSTER, PLAYER, GATHERABLE = 1, 2, 4, 1001
local MARKS_BY_KIND = {
  [TOWNSFOLK] = "minimap_townsfolk",
  [MONSTER] = "minimap_monster",
  [PLAYER] = "minimap_other_player",
  [GATHERABLE] = "minimap_gather",
}
local MARKS_BY_MONSTER_TYPE = {
  [2] = "minimap_boss", [3] = "minimap_boss",
  [4] = "minimap_gather", [6] = "minimap_gather", [7] = "minimap_gather",
}
local STATUE, STORY_THING = 5, 4
local TALKING_METRES = 2
local kinds

local function addLandmark(mark, point, tableName, id)
  table.insert(Sight.landmarks, { mark = mark, position = point.position, heading = point.heading, tableName = tableName, id = id })
end

local function readLandmarks(_, text)
  local wave = json.decode(text)
  for _, point in ipairs(wave.monsterPoints or {}) do
    local row = Tables.Row("Monster", point.monsterDataId)
    local mark = MARKS_BY_MONSTER_TYPE[row and row.Type] or "minimap_monster"

    -- What the story asks for is not always there, and the story's own mark leads to it.
    if not row or row.Type ~= STORY_THING then
      addLandmark(mark, point, mark ~= "minimap_gather" and "Monster", point.monsterDataId)
    end
  end
  for _, point in ipairs(wave.npcPoints or {}) do
    local row = Tables.Row("Npc", point.npcDataId)
    if row and row.npcType ~= STATUE then
      addLandmark("minimap_townsfolk", point, "Npc", point.npcDataId)
    end
  end
  for _, point in ipairs(wave.transferpoints or {}) do
    addLandmark("minimap_portal", point, "Copy", point.mapOrWaveID)
  end
end

-- A copy shows only what is there at the moment.
local function onEntered()
  Sight.landmarks = {}
  if not World.IsCopy() then
    LuaHelper.GetResManager():LoadWaveData(World.copyId .. "_1", readLandmarks, nil, nil)
  end
end

--- Nil for a landmark that has none.
function Sight.NameOf(landmark)
  local row = landmark.tableName and Tables.Row(landmark.tableName, landmark.id)
  return row and (row.npcName or row.name)
end

--- Where one comes to stand who walks to it: before a townsperson, and not inside.
function Sight.DoorstepOf(landmark)
  local position, way = landmark.position, landmark.mark == "minimap_townsfolk" and TALKING_METRES or 0
  local heading = math.rad(landmark.heading or 0)
  return Vector3(position.x + way * math.sin(heading), position.y, position.z + way * math.cos(heading))
end

--- Of the first landmark for that row of that table, or nil. A portal stands for the row of "Copy" that it leads to.
function Sight.PositionOf(tableName, id)
  for _, landmark in ipairs(Sight.landmarks) do
    if landmark.tableName == tableName and landmark.id == id then
      return landmark.position
    end
  end
end

--- Calls with the mark and the object id of every living character in sight.
function Sight.ForEach(visit)
  for id, kind in pairs(kinds) do
    if CharacterView.IsAlive(id) then
      local special = kind == MONSTER and (CharacterView.IsBoss(id) and "minimap_boss" or CharacterView.IsCart(id) and "minimap_townsfolk")
        or kind == PLAYER and CharacterView.IsTeammate(id) and "minimap_team"
      visit(special or MARKS_BY_KIND[kind], id)
    end
  end
end

--- The object id of the nearest townsperson or gatherable within that many metres, and whether it is a townsperson.
function Sight.NearestToUse(metres)
  local nearest
  for id, kind in pairs(kinds) do
    local distance = (kind == TOWNSFOLK or kind == GATHERABLE) and CharacterView.DistanceToHero(id)
    if distance and distance < metres then
      nearest, metres = id, distance
    end
  end
  return nearest, kinds[nearest] == TOWNSFOLK
end

function Sight.Reset()
  kinds, Sight.landmarks = {}, {}
end

function Sight.Start()
  Notifications.Listen("Map", "AddMapEntity", function(text)
    local kind, id = Fields.Numbers(text)
    kinds[id] = kind
  end)
  Notifications.Listen("Map", "RemoveMapEntity", function(id) kinds[id] = nil end)
  Notifications.Listen("Map", "ClearMapEntity", function() kinds = {} end)
  World.Entered:Listen(onEntered)
end

return Sight
