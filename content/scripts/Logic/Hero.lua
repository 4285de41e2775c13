--- The player's hero as the interface needs them: guid, objectId, name, job, level, experience, health, rage (0 to 1), pkState,
--- isDead, and the node of the body while there is one.
local Notifications = require "Core/Notifications"
local Prompts = require "Ui/Prompts"
local Signal = require "Core/Signal"
local Tables = require "Logic/Tables"

local Hero = {
  HEALTH = 0,
  MAX_HEALTH = 1,
  ATTACK = 2,
  DEFENCE = 3,
  RAGE = 11,
  MAX_RAGE = 12,

  Changed = Signal.New(),
  --- With the new level.
  LevelRaised = Signal.New(),
  --- With the points.
  ExperienceGained = Signal.New(),
  --- With the killer's object id.
  Fell = Signal.New(),
  Rose = Signal.New(),
}

local attributes

local function takeRage(rage, most)
  Hero.rage = most > 0 and math.min(rage / most, 1) or Hero.rage
  Hero.Changed:Raise()
end

local function takeHealth(health)
  Hero.health = math.max(health, 0)
  Hero.Changed:Raise()
end

local function onRecord(message)
  local record = message.basicInfo
  if not (record and Tables.Row("Role", record.characterType)) then
    return
  end
  Hero.guid, Hero.objectId, Hero.name, Hero.job = record.characterGUID, record.objectID, record.characterName, record.characterType
  Hero.level, Hero.experience, Hero.pkState = record.level, record.resExperience, record.pkState
  Hero.Changed:Raise()
end

-- "type-value|" for each. A value can hold further minus signs.
local function onAttributes(text)
  for kind, value in text:gmatch "(%d+)%-([^|]*)|" do
    attributes[tonumber(kind)] = tonumber(value)
  end
  takeHealth(Hero.Attribute(Hero.HEALTH))
end

local function onLevel(message)
  local raised = message.level > Hero.level
  Hero.level = message.level
  Hero.Changed:Raise()
  if raised then
    Hero.LevelRaised:Raise(Hero.level)
  end
end

local function onExperience(message)
  Hero.experience = message.curExp
  Hero.Changed:Raise()
  if message.takeExp > 0 then
    Hero.ExperienceGained:Raise(message.takeExp)
  end
end

local function onPkState(message)
  Hero.pkState = message.pkState
  Hero.Changed:Raise()
end

local function onDeath(message)
  if message.objectID == Hero.objectId then
    Hero.isDead = true
    takeHealth(0)
    Hero.Fell:Raise(message.srcObjectID)
  end
end

local function onRevival(message)
  if message.reliverGuid == Hero.guid and not Prompts.Refused(message) then
    Hero.isDead = false
    takeHealth(Hero.Attribute(Hero.MAX_HEALTH))
    Hero.Rose:Raise()
  end
end

-- A new body starts with the rage of the attributes, as it does in the compiled layer. A reconnect names the old one again.
local function onBody(node)
  if node ~= Hero.node then
    Hero.node = node
    takeRage(Hero.Attribute(Hero.RAGE), Hero.Attribute(Hero.MAX_RAGE))
  end
end

--- With equipment and buffs. 0 for one that the hero does not have.
function Hero.Attribute(kind)
  return attributes[kind] or 0
end

--- The share of the way to the next level; 1 at the highest.
function Hero.Progress()
  local needed = (Tables.Row("Level", Hero.level) or {}).experience
  return needed and math.min(Hero.experience / needed, 1) or 1
end

--- Nil while there is no body.
function Hero.Position()
  return alive(Hero.node) and Hero.node.Transform.Position or nil
end

function Hero.Reset()
  attributes = {}
  Hero.guid, Hero.objectId, Hero.name, Hero.job, Hero.node = nil, 0, "", 1, nil
  Hero.level, Hero.experience, Hero.health, Hero.rage, Hero.pkState, Hero.isDead = 1, 0, 0, 0, 0, false
end

function Hero.Start()
  Network.Listen("S2C_CharacterBasicInfo", onRecord)
  Network.Listen("S2C_LevelChanged", onLevel)
  Network.Listen("S2C_ExpChanged", onExperience)
  Network.Listen("S2C_PkStateUpdate", onPkState)
  Network.Listen("S2C_AngryChanged", function(message) takeRage(message.curAngry, message.maxAngry) end)
  Network.Listen("S2C_CreatureDie", onDeath)
  Network.Listen("S2C_Relive", onRevival)
  Notifications.Listen("Master", "InitMasterAttribute", onAttributes)
  Notifications.Listen("Master", "UpdateMasterAttribute", onAttributes)
  Notifications.Listen("UpdateMasterHP", nil, takeHealth)
  Notifications.Listen("Master", "SetMasterGO", onBody)
  Notifications.Listen("Master", "ClearMasterGO", function() Hero.node = nil end)
end

return Hero
