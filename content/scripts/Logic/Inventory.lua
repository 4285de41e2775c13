--- What the hero owns and wears. There is one stack of each kind of item, and the kind's id also names the stack.
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Slots = require "Config/Slots"
local Tables = require "Logic/Tables"

local Inventory = {
  POTION = 6001,
  GOURD = 6002,
  Changed = Signal.New(),
  --- With the item's id and how many have come.
  Gained = Signal.New(),
}

-- And as they were before the server last listed them all.
local stacks, known

local function store(items)
  for _, item in ipairs(items) do
    stacks[item.metaItemID] = { count = item.itemCount, isWorn = item.equipType ~= 0 }
  end
  Inventory.Changed:Raise()
end

-- The worn things come first and the rest after them, also after a reconnect.
local function onWornItems(message)
  known, stacks, Inventory.title = stacks, {}, message.curTitleId
  store(message.equipInfo)
end

-- What is new has come while the link was down, unless the hero has only just entered the game.
local function onCarriedItems(message)
  store(message.itemInfo)
  for id, stack in pairs(next(known) and stacks or {}) do
    if not known[id] then
      Inventory.Gained:Raise(id, stack.count)
    end
  end
end

local function onItems(message)
  local gains = {}
  for place, item in ipairs(message.itemInfo) do
    gains[place] = item.itemCount - Inventory.Count(item.metaItemID)
  end
  store(message.itemInfo)
  for place, item in ipairs(message.itemInfo) do
    if gains[place] > 0 then
      Inventory.Gained:Raise(item.metaItemID, gains[place])
    end
  end
end

local function onRemoved(message)
  for _, guid in ipairs(message.itemGUID) do
    stacks[tonumber(guid)] = nil
  end
  Inventory.Changed:Raise()
end

local function onTitle(answer)
  if not Prompts.Refused(answer) then
    Inventory.title = answer.titleId
    Inventory.Changed:Raise()
  end
end

function Inventory.Count(id)
  return stacks[id] and stacks[id].count or 0
end

--- Nil for what can't be worn.
function Inventory.SlotOf(id)
  local row = Tables.Row("Item", id)
  return row.connectChenHao and Slots.TITLE or row.equipType
end

--- What heals the hero next: a gourd once the potions are gone.
function Inventory.Remedy()
  return Inventory.Count(Inventory.POTION) == 0 and Inventory.Count(Inventory.GOURD) > 0 and Inventory.GOURD or Inventory.POTION
end

function Inventory.IsWorn(id)
  local title = Tables.Row("Item", id).connectChenHao
  return stacks[id] ~= nil and (stacks[id].isWorn or title == Inventory.title)
end

--- Those of a table's items that are for any class or for the hero's: a list of { item = row, count = n }.
function Inventory.Fitting(items)
  local fitting = {}
  for id, count in pairs(items or {}) do
    local item = Tables.Row("Item", id)
    if (item.zhiYe or 0) == 0 or item.zhiYe == Hero.job then
      fitting[#fitting + 1] = { item = item, count = tonumber(count) }
    end
  end
  table.sort(fitting, function(a, b) return a.item.ID < b.item.ID end)
  return fitting
end

--- The item's id, or nil.
function Inventory.Worn(slot)
  for id in pairs(stacks) do
    if Inventory.SlotOf(id) == slot and Inventory.IsWorn(id) then
      return id
    end
  end
end

--- The ids of all that is not worn, in their order.
function Inventory.Carried()
  local ids = {}
  for id in pairs(stacks) do
    ids[#ids + 1] = not Inventory.IsWorn(id) and id or nil
  end
  table.sort(ids)
  return ids
end

function Inventory.IsUsable(id)
  local row = Tables.Row("Item", id)
  return not Inventory.SlotOf(id) and (row.useEffect or row.connectSkill) ~= nil
end

--- An item with a skill goes through the compiled layer, which knows the target.
function Inventory.Use(id)
  if Inventory.Count(id) == 0 then
    return Prompts.Tip "problem.NoSuchItem"
  elseif Tables.Row("Item", id).connectSkill then
    return Notifications.Send("Bag", "UseItemWithSkill", Fields.Join(id, id))
  end
  Network.Send("C2S_ItemUse", { itemGUID = id, itemNum = 1 })
end

--- 0 for none.
function Inventory.ShowTitle(title)
  Network.Ask("ChangeTitle", { titleId = title })
end

function Inventory.SetWorn(id, isWorn)
  local title = Tables.Row("Item", id).connectChenHao
  if title then
    return Inventory.ShowTitle(isWorn and title or 0)
  end
  Network.Ask(isWorn and "TakeOnEquip" or "TakeOffEquip", { itemGUID = id }, Prompts.Refused)
end

function Inventory.Reset()
  stacks, Inventory.title = {}, 0
end

-- Whoever has fallen meanwhile knows why they can't drink.
local function onUsed(answer)
  return Hero.isDead or Prompts.Refused(answer)
end

function Inventory.Start()
  Network.Listen("S2C_CharacterEquipInfo", onWornItems)
  Network.Listen("S2C_CharacterBagInfo", onCarriedItems)
  Network.Listen("S2C_AddItem", onItems)
  Network.Listen("S2C_ItemChanged", onItems)
  Network.Listen("S2C_RemoveItem", onRemoved)
  Network.Listen("S2C_ChangeTitle", onTitle)
  Network.Listen("S2C_ItemUse", onUsed)
end

return Inventory
