--- Where on the present map the story goes on, or a copy with rooms, for the two maps to mark.
local json = require "cjson"
local Copy = require "Logic/Copy"
local Ferry = require "Logic/Story/Ferry"
local Hero = require "Logic/Hero"
local Quests = require "Logic/Story/Quests"
local Sight = require "Logic/Sight"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Signpost = {}

local ENTRANCE_METRES = 8
local FOES = { minimap_monster = true, minimap_boss = true }

-- The guild's yard, the town, the two valleys and the cave lie on one road, with portals from each to the next.
local ROAD = { 4, 1, 2, 3, 1102 }

-- From farther away the small map doesn't show a foe.
local SIGHT_METRES = 25
local room = {}

-- Foes who wait for the hero's coming stand in a trigger area; the wave's own born point lies on the way there.
local function readRoom(_, text)
  local wave = json.decode(text)
  local area = (wave.triggerAreas or {})[1]
  if area then
    room.entrance, room.middle = wave.bornpoints[1].position, area.position
  end
end

local function isFoeInSight()
  local isInSight = false
  Sight.ForEach(function(mark, id)
    isInSight = isInSight or FOES[mark] and CharacterView.DistanceToHero(id) < SIGHT_METRES
  end)
  return isInSight
end

-- First its entrance, since the straight way may end at a wall.
local function nextRoom()
  local file = World.copyId .. "_" .. Copy.wave
  if room.file ~= file then
    room = { file = file }
    LuaHelper.GetResManager():LoadWaveData(file, readRoom, nil, nil)
  end
  if not room.middle or Copy.foes == 0 or Copy.isOver or isFoeInSight() then
    return nil
  end
  local hero, entrance = Hero.Position(), room.entrance
  if entrance and (hero.x - entrance.x) ^ 2 + (hero.z - entrance.z) ^ 2 < ENTRANCE_METRES ^ 2 then
    room.entrance = nil
  end
  return room.entrance or room.middle
end

local function placeOnRoad(copyId)
  for place, id in ipairs(ROAD) do
    if id == copyId then
      return place
    end
  end
end

-- The portal by which the way to another map begins.
local function portalTo(copyId)
  local here, there = placeOnRoad(World.copyId), placeOnRoad(copyId)
  return here and there and Sight.PositionOf("Copy", ROAD[here < there and here + 1 or here - 1])
end

--- A position and the name of its mark: the townsperson who waits, the place of the work, or the portal to either.
--- In a copy, the room where the next foes wait. Nil if none is here.
function Signpost.Goal()
  if World.IsCopy() then
    return nextRoom(), "quest_available"
  end
  local quest, contact = Quests.Current(), Quests.Contact()
  if not quest then
    return nil
  end

  -- The Ferryman takes the hero to the places that he serves.
  contact = contact or Ferry.Serves(quest.copy) and Ferry.MAN
  local mark = contact and Quests.isAccepted and "quest_finished" or "quest_available"
  local copyId = contact and Tables.Row("Npc", contact).map or quest.copy
  if copyId ~= World.copyId then
    -- A cart is not to be left behind.
    return not Quests.AtWork(Quests.ESCORT) and portalTo(copyId) or nil, mark
  elseif contact then
    return Sight.PositionOf("Npc", contact), mark
  end
  return quest.at and Vector3(quest.at[1], 0, quest.at[2]), mark
end

return Signpost
