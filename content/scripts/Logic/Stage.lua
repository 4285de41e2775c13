--- The figures on the character stage. One is shown at a time.
local Classes = require "Config/Classes"
local Fields = require "Core/Fields"
local Notifications = require "Core/Notifications"
local Slots = require "Config/Slots"
local Tables = require "Logic/Tables"

local Stage = {}
local SHOW_OUTFIT = -1
local DEGREES_PER_SCREEN_WIDTH = 720
local COMPANION_OFFSET = Vector3(0.85, 0.2, 0.1)
local shown, restingAngles, companionOf, fetching

-- The compiled layer puts a companion at a point of its own, far from this stage, once it has loaded.
local function fetchCompanion(name)
  Routine.WaitUntil(function() return not alive(shown) or Node.Find(name) ~= nil end)
  if alive(shown) then
    Node.Find(name).Transform:SetPositionAndRotation(shown.Transform.Position + COMPANION_OFFSET, shown.Transform.Rotation)
  end
end

-- By slot. Without a hero the class is shown at its best.
local function outfitOf(character)
  local items = character and {} or { [Slots.WEAPON] = SHOW_OUTFIT, [Slots.CLOTHES] = SHOW_OUTFIT }
  for _, item in ipairs(character and character.equipInfo or {}) do
    items[Tables.Row("Item", item.metaItemID).equipType] = item.metaItemID
  end
  return items
end

local function dress(name, class, items)
  local function send(kind, ...)
    Notifications.Send("Player", kind, Fields.Join(...))
  end
  send("UpdateSelectCharacterAvatar", "select", class, name, Slots.WEAPON, items[Slots.WEAPON] or 0)
  send("UpdateSelectCharacterAvatar", "select", class, name, Slots.CLOTHES, items[Slots.FESTIVE] or items[Slots.CLOTHES] or 0)
  send("UpdatePlayerWing", name, class, items[Slots.WINGS] or 0)
  send("UpdateSelectCharacterDragon", name, class, items[Slots.DRAGON] or 0)
  if items[Slots.COMPANION] then
    companionOf = class
    Notifications.Send("WuHun", "CreateSelectCharacterWuHun", Fields.Join(class, items[Slots.COMPANION]))
    fetching = Routine.Start(fetchCompanion, Tables.Row("Item", items[Slots.COMPANION]).resource[2] .. "_" .. class)
  end
end

function Stage.Clear()
  if alive(shown) then
    shown.Transform.LocalEulerAngles = restingAngles
    shown:SetActive(false)
  end
  if companionOf then
    Routine.Stop(fetching)
    Notifications.Send("WuHun", "DespawnSelectCharacterWuHun", companionOf)
  end
  shown, companionOf = nil, nil
end

--- The figure steps forward with its flourish. If its model has failed to load, the stage stays empty and the class can still be chosen.
function Stage.Show(characterType, character)
  Stage.Clear()
  local name = Classes[characterType].id .. "Demo"
  shown = ManagerUtil.MySceneManager.NextScene:GetCharacterGO(name)
  if shown then
    restingAngles = shown.Transform.LocalEulerAngles
    shown:SetActive(true)
    dress(name, characterType, outfitOf(character))
  end
end

function Stage.Greet()
  if alive(shown) then
    shown:GetComponent(StageFigure):Greet()
  end
end

function Stage.Turn(pixels)
  if alive(shown) then
    shown.Transform:Rotate(Vector3(0, -pixels / Screen.Width * DEGREES_PER_SCREEN_WIDTH, 0))
  end
end

return Stage
