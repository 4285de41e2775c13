--- The other heroes in sight, as the server has described them.
local Signal = require "Core/Signal"
local World = require "Logic/World"

local Neighbours = { Changed = Signal.New() }

local byObjectId

local function put(id, hero)
  if byObjectId[id] ~= hero then
    byObjectId[id] = hero
    Neighbours.Changed:Raise()
  end
end

local function keepCurrent(messageName, field)
  Network.Listen(messageName, function(news)
    if byObjectId[news.objectId] then
      byObjectId[news.objectId][field] = news[field]
      Neighbours.Changed:Raise()
    end
  end)
end

--- By the object id; nil for whoever is no hero in sight.
function Neighbours.Find(id)
  return byObjectId[id]
end

function Neighbours.IsInSight(guid)
  for _, hero in pairs(byObjectId) do
    if hero.characterGUID == guid then
      return true
    end
  end
  return false
end

function Neighbours.Reset()
  byObjectId = {}
end

function Neighbours.Start()
  Network.Listen("S2C_AddPlayer", function(news) put(news.playerID, news.visibleInfo) end)
  Network.Listen("S2C_RemoveObject", function(news) put(news.objectID, nil) end)
  Network.Listen("S2C_ReconnectOver", Neighbours.Reset)
  keepCurrent("S2C_SyncVisibleBasic", "level")
  keepCurrent("S2C_SyncVisibleFaction", "factionGuid")
  World.Left:Listen(Neighbours.Reset)
end

return Neighbours
