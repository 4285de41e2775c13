--- Tells the compiled layer what the hero wears. It keeps a record, from which each new body is built, and a look, which is
--- what the present body shows. Nothing takes a weapon or clothes out of the record, so a new body is put right afterwards.
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Inventory = require "Logic/Inventory"
local Marriage = require "Logic/Marriage"
local Notifications = require "Core/Notifications"
local Slots = require "Config/Slots"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Outfit = {}

-- By slot.
local recorded, shown
local isLent, hasBody

local function worn(slot)
  return Inventory.Worn(slot) or 0
end

local function recordGear(id)
  if id ~= 0 then
    Notifications.Send("Master", "SyncMasterEquipInfo", tostring(id))
  end
  return id ~= 0
end

-- Each answers whether the record now holds that id.
local RECORDERS = {
  [Slots.WEAPON] = recordGear,
  [Slots.CLOTHES] = recordGear,
  [Slots.FESTIVE] = recordGear,
  [Slots.WINGS] = function(id)
    Notifications.Send("Master", hasBody and "UpdateMasterWing" or "InitMasterWing", tostring(id))
    return true
  end,
  [Slots.DRAGON] = function(id)
    Notifications.Send("Master", "UpdateMasterDragon", tostring(id))
    return true
  end,
  [Slots.COMPANION] = function(id)
    if recorded[Slots.COMPANION] then
      Notifications.Send("WuHun", "RemoveWuHun", Hero.objectId)
    end
    if id ~= 0 then
      Notifications.Send("WuHun", "MasterEquipWuHun", id)
    end
    return true
  end,
}

local function show(slot, look, name, kind, ...)
  if shown[slot] ~= look then
    shown[slot] = look
    Notifications.Send(name, kind, Fields.Join(...))
  end
end

local function showTitle()
  local title = Inventory.title
  local text = title == Tables.Global().marryTitleId and Marriage.TitleText() or ""
  show(Slots.TITLE, title .. text, "Player", "player_update_title", Hero.objectId, title, text)
end

-- Between two maps there is no body to change, and the record is left as the next one will find it.
local function feed()
  if isLent or (hasBody and not World.isStanding) then
    return
  end
  for slot, record in pairs(RECORDERS) do
    local id = worn(slot)
    if id ~= (recorded[slot] or 0) and record(id) then
      recorded[slot] = id ~= 0 and id or nil
    end
  end
  if hasBody then
    for slot, id in pairs(Outfit.Look()) do
      show(slot, id, "Player", "UpdatePlayerAvatar", slot, id)
    end
    showTitle()
  end
end

-- The tutorial lends the hero an outfit, and leaves the record empty behind it.
local function onRecord()
  Outfit.Reset()
  isLent = World.copyId == World.TUTORIAL
end

local function onEntered()
  isLent, hasBody = World.copyId == World.TUTORIAL, true
  shown = { [Slots.WEAPON] = recorded[Slots.WEAPON] or 0, [Slots.CLOTHES] = recorded[Slots.FESTIVE] or recorded[Slots.CLOTHES] or 0 }
  feed()
end

--- The items that a figure of the hero shows as weapon and as clothes; 0 is the class's own.
function Outfit.Look()
  return { [Slots.WEAPON] = worn(Slots.WEAPON), [Slots.CLOTHES] = Inventory.Worn(Slots.FESTIVE) or worn(Slots.CLOTHES) }
end

function Outfit.Reset()
  recorded, shown, isLent, hasBody = {}, {}, false, false
end

-- A swap comes as two changes, and the empty hand between them is not to be seen.
local feeding
local function feedSoon()
  Routine.Stop(feeding)
  feeding = Routine.Start(function()
    Routine.NextFrame()
    feed()
  end)
end

function Outfit.Start()
  Network.Listen("S2C_CharacterBasicInfo", onRecord)
  Inventory.Changed:Listen(feedSoon)
  Marriage.Changed:Listen(feedSoon)
  World.Entered:Listen(onEntered)
end

return Outfit
