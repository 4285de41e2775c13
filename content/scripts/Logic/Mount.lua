--- Riding. The server says when the hero mounts; getting off is shown at once, because a skill waits for it.
local Hero = require "Logic/Hero"
local Inventory = require "Logic/Inventory"
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Slots = require "Config/Slots"
local World = require "Logic/World"

local Mount = { Changed = Signal.New() }

local isRiding, unanswered

local function show()
  if World.isStanding and isRiding then
    Notifications.Send("Mount", "MasterMount", tostring(Inventory.Worn(Slots.MOUNT)))
  elseif World.isStanding then
    Notifications.Send("Mount", "MasterDismount")
  end
end

local function set(rides)
  rides = rides and Mount.IsOwned()
  if rides ~= isRiding then
    isRiding = rides
    show()
    Mount.Changed:Raise()
  end
end

local function ask(rides)
  unanswered = unanswered + 1
  Network.Send("C2S_MountRide", { ride = rides and 1 or 0 })
end

-- An answer that a later request has overtaken is not shown.
local function onAnswer(answer)
  unanswered = math.max(unanswered - 1, 0)
  Prompts.Refused(answer)
  if unanswered == 0 then
    set(answer.ride ~= 0)
  end
end

local function onWornItems(message)
  local rides = false
  for _, item in ipairs(message.equipInfo) do
    rides = rides or (Inventory.SlotOf(item.metaItemID) == Slots.MOUNT and item.show == 1)
  end
  unanswered = 0
  set(rides)
end

-- Auto-play asks for a mount on a long way, and a skill for solid ground; both repeat themselves.
local function onWish(rides)
  if not rides and isRiding then
    set(false)
    ask(false)
  elseif not rides then
    Notifications.Send("Mount", "MasterDismount")
  elseif not isRiding and unanswered == 0 and Mount.IsOwned() and not World.IsCopy() and not Hero.isDead then
    ask(true)
  end
end

local function onGained(id)
  if Inventory.SlotOf(id) == Slots.MOUNT then
    Notifications.Send("Mount", "MountAdvanced")
  end
end

function Mount.IsOwned()
  return Inventory.Worn(Slots.MOUNT) ~= nil
end

function Mount.IsRiding()
  return isRiding
end

function Mount.Toggle()
  onWish(not isRiding)
end

function Mount.Reset()
  isRiding, unanswered = false, 0
end

function Mount.Start()
  Network.Listen("S2C_MountRide", onAnswer)
  Network.Listen("S2C_CharacterEquipInfo", onWornItems)
  Notifications.Listen("Mount", "ChangeMountState", onWish)
  Inventory.Gained:Listen(onGained)

  -- What has changed while there was no body.
  World.Entered:Listen(show)
end

return Mount
