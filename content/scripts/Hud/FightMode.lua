--- The flag by the portrait says which other players the hero may strike. A click lists the modes that the map allows.
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Prompts = require "Ui/Prompts"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local FightMode = require("Ui/Widget").Define "FightMode"

local PEACE = 0
local FLAGS = { [PEACE] = "fight_peace", "fight_guild", "fight_guild", "fight_guild", "fight_guild", "fight_all" }
local STEP = 56

local function describe()
  return Texts.Get("fight." .. Hero.pkState), Texts.Get(World.AllowsFights() and "fight." .. Hero.pkState .. ".note" or "fight.none")
end

function FightMode:OnOpen()
  self.modes, self.list = World.copy.PkModel or {}, self:Find "List"
  for place, mode in ipairs(self.modes) do
    local path = self:Copy("List/Mode", place)
    local area = self:Get(path, UiRect)
    area.Offset = area.Offset + Vector2(0, (place - 1) * STEP)
    self:SetText(path .. "/Label", "fight." .. mode)
    self:SetText(path .. "/Note", "fight." .. mode .. ".note")
    Icons.Show(self:Get(path .. "/Flag", Image), FLAGS[mode])
    self:OnClick(path, self.Choose, mode)
  end
  local list = self:Get("List", UiRect)
  list.Size = list.Size + Vector2(0, #self.modes * STEP - 4)
  self:OnClick("Flag", self.OpenList)
  self:Explain("Flag", describe)
  self:Listen(Hero.Changed, self.Refresh)
  self:Refresh()
end

function FightMode:Refresh()
  if self.shown ~= Hero.pkState then
    self.shown = Hero.pkState
    Icons.Show(self:Get("Flag", Image), FLAGS[Hero.pkState] or FLAGS[PEACE])
    for place, mode in ipairs(self.modes) do
      self:Get("List/Mode" .. place, Button).IsChosen = mode == Hero.pkState
    end
  end
end

function FightMode:OpenList()
  if #self.modes < 2 then
    return Prompts.Tip(World.AllowsFights() and "fight.fixed" or "fight.none")
  end
  self:Show("List", true)
end

-- Any click closes the list. Its buttons have had this frame's by now.
function FightMode:OnFrame()
  if self.wasOpen and Input.ButtonReleased then
    self:Show("List", false)
  end
  self.wasOpen = self.list.ActiveSelf
end

function FightMode:Choose(mode)
  Network.Ask("PkStateChange", { pkState = mode }, Prompts.Refused)
end

return FightMode
