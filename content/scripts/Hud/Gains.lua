--- Items and experience as they come: a few lines that rise and fade. What can be worn is presented for itself.
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Motion = require "Ui/Motion"
local Sound = require "Core/Sound"
local Tables = require "Logic/Tables"

local Gains = require("Ui/Widget").Define "Gains"

local LINES, STEP = 5, 34
local ITEM_SECONDS, EXPERIENCE_SECONDS = 5, 2

function Gains:OnOpen()
  self.lines = {}
  for place = 1, LINES do
    self.lines[place] = self:Copy("Line", place)
  end
  self:Listen(Hero.ExperienceGained, function(_, points) self:Add("star_on", EXPERIENCE_SECONDS, "hud.gain.experience", points) end)
  self:Listen(Inventory.Gained, self.AddItem)
end

function Gains:AddItem(id, count)
  local item = Tables.Row("Item", id)
  if item and not Inventory.SlotOf(id) then
    Sound.Play "ItemDropped"
    self:Add(item.icon, ITEM_SECONDS, count > 1 and "hud.gain.items" or "hud.gain.item", item.name, count)
  end
end

-- The oldest line makes room, and the others move up.
function Gains:Add(icon, seconds, ...)
  local path = table.remove(self.lines)
  table.insert(self.lines, 1, path)
  for place, line in ipairs(self.lines) do
    self:Get(line, UiRect).Offset = Vector2(0, (1 - place) * STEP)
  end
  Icons.Show(self:Get(path .. "/Icon", Image), icon)
  self:SetText(path .. "/Text", ...)
  local group = self:Get(path, Group)
  self:Start(path, function()
    group.Alpha = 0
    Motion.Fade(group, 1, Motion.OPEN)
    Routine.WaitUnscaled(seconds)
    Motion.Fade(group, 0, Motion.SCENE)
  end)
end

return Gains
