--- Next target, potion, mount and auto-play. A button that has nothing to do is faint.
local AutoPlay = require "Logic/AutoPlay"
local Buffs = require "Logic/Buffs"
local Errand = require "Logic/Story/Errand"
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"
local Inventory = require "Logic/Inventory"
local Mount = require "Logic/Mount"
local Prompts = require "Ui/Prompts"
local Tables = require "Logic/Tables"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Helpers = require("Ui/Widget").Define "Helpers"

local FAINT = 0.45

-- The next potion must wait until the last has faded.
local SECONDS_BETWEEN_POTIONS = 2

local function drink()
  if Hero.health >= Hero.Attribute(Hero.MAX_HEALTH) then
    return Prompts.Tip "hud.unhurt"
  end
  Inventory.Use(Inventory.Remedy())
end

local function isFighting()
  return AutoPlay.isFighting or Errand.isFighting
end

-- Auto-play also fights for the story, and one press gives the hero back. From an ambush it must not lead the hero to a hunt elsewhere.
local function toggleAutoPlay()
  if Errand.isFighting and not AutoPlay.isFighting then
    return AutoPlay.Stop()
  elseif Errand.IsAmbushed() and not AutoPlay.isFighting then
    return Errand.Follow()
  elseif HeroView.IsFollowing then
    -- Or the leader would still count as followed.
    AutoPlay.Stop()
  end
  AutoPlay.Toggle()
end

local function describe(name)
  if name == "Potion" then
    local row = Tables.Row("Item", Inventory.Remedy())
    return row.name, row.description
  end
  return Texts.Get("hud.helper." .. name), Texts.Get("hud.helper." .. name .. ".note")
end

local BUTTONS = {
  NextTarget = { key = Key.Tab, press = function() HeroView.LockNextInPicture() end, isUseful = function() return true end },
  Potion = { key = Key.Q, press = drink, isUseful = function() return Inventory.Count(Inventory.Remedy()) > 0 end },
  Mount = { key = Key.H, press = function() Mount.Toggle() end, isUseful = function() return Mount.IsOwned() and not World.IsCopy() end },
  AutoPlay = { key = Key.G, press = toggleAutoPlay, isUseful = AutoPlay.CanFight },
}

function Helpers:OnOpen()
  self.health, self.nextPotionAt = Hero.health, 0
  self:Listen(Hero.Changed, self.DrinkInNeed)
  for name, button in pairs(BUTTONS) do
    self:OnClick(name, button.press)
    self:BindKey(name, button.key)
    self:Explain(name, describe, name)
  end

  -- A copy has no tracker. There the next step is to fight on.
  if World.IsCopy() then
    self:BindKey("AutoPlay", Key.E)
  end
  for _, signal in ipairs { Inventory.Changed, Mount.Changed, AutoPlay.Changed, Errand.Changed, Hero.Fell, Hero.Rose } do
    self:Listen(signal, self.Refresh)
  end
  self:Refresh()
end

-- A hero who is led by auto-play drinks as a player would: when a blow leaves them less than a third of their health.
function Helpers:DrinkInNeed()
  local isHurt = Hero.health > 0 and Hero.health < self.health and Hero.health * 3 < Hero.Attribute(Hero.MAX_HEALTH)
  local isSipping = Inventory.Remedy() == Inventory.GOURD and Buffs.HasPool()
  self.health = Hero.health
  local isLed = AutoPlay.isFighting or Errand.isUnderWay or HeroView.IsFollowing
  if isLed and isHurt and not isSipping and Time.Now >= self.nextPotionAt and self:Get("Potion", Button).Interactable then
    self.nextPotionAt = Time.Now + SECONDS_BETWEEN_POTIONS
    drink()
  end
end

function Helpers:Refresh()
  for name, button in pairs(BUTTONS) do
    local isUseful = not Hero.isDead and button.isUseful()
    self:Get(name, Button).Interactable = isUseful
    self:Get(name, Group).Alpha = isUseful and 1 or FAINT
  end
  Icons.Show(self:Get("Potion/Icon", Image), Tables.Row("Item", Inventory.Remedy()).icon)
  self:SetPlainText("Potion/Count", Inventory.Count(Inventory.Remedy()))
  self:Show("AutoPlay/Icon/Glow", isFighting())
end

return Helpers
