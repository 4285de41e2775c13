--- The buffs on the hero that have an icon, the oldest first. Each has id, endTime (0 for none), and pool for the one that stores health.
local Hero = require "Logic/Hero"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"

local Buffs = { Changed = Signal.New() }

local function placeOf(id)
  for place, buff in ipairs(Buffs.list) do
    if buff.id == id then
      return place
    end
  end
end

local function put(record)
  local row = record and Tables.Row("Buff", record.buffId)
  if row and row.isShow == 1 then
    local stored = record.buffId == Tables.Global().xueChiBuffId and record.currAttributes[1]
    local buff = { id = record.buffId, endTime = tonumber(record.endTime), pool = stored and stored.attrValue }
    Buffs.list[placeOf(buff.id) or #Buffs.list + 1] = buff
  end
end

local function remove(id)
  if placeOf(id) then
    table.remove(Buffs.list, placeOf(id))
  end
end

local function listen(name, carrier, change)
  Network.Listen(name, function(message)
    if message[carrier] == Hero.objectId then
      change(message)
      Buffs.Changed:Raise()
    end
  end)
end

--- Nil for a buff that does not end by the clock.
function Buffs.SecondsLeft(buff)
  return buff.endTime > 0 and math.max(0, (buff.endTime - tonumber(ServerDateTime.GetTimeMillis())) / 1000) or nil
end

--- Whether the hero still sips at a gourd. A second one would heal no faster.
function Buffs.HasPool()
  return placeOf(Tables.Global().xueChiBuffId) ~= nil
end

function Buffs.Reset()
  Buffs.list = {}
end

function Buffs.Start()
  listen("S2C_AddBuff", "objectID", function(message) put(message.buffInfo) end)
  listen("S2C_DeleteBuff", "objectID", function(message) remove(message.buffID) end)
  listen("S2C_BuffChanged", "objectID", function(message)
    remove(message.oldBuffId)
    put(message.buffInfo)
  end)
  listen("S2C_SyncBuffInfo", "targetId", function(message)
    Buffs.list = {}
    for _, record in ipairs(message.buffs) do
      put(record)
    end
  end)
end

return Buffs
