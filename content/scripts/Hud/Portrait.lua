--- The hero's face, name, health and rage.
local Classes = require "Config/Classes"
local Gauge = require "Ui/Gauge"
local Hero = require "Logic/Hero"
local Icons = require "Ui/Icons"

local Portrait = require("Ui/Widget").Define "Portrait"

function Portrait:OnOpen()
  self.health, self.rage = Gauge.New(self, "Health"), Gauge.New(self, "Rage")
  Icons.Show(self:Get("Face", Image), "class_" .. Classes[Hero.job].id:lower())
  self:Listen(Hero.Changed, self.Refresh)
  self:Refresh()
end

function Portrait:Refresh()
  self:SetText("Name", "hud.name_and_level", Hero.name, Hero.level)
  self.health:Count(Hero.health, Hero.Attribute(Hero.MAX_HEALTH))
  self.rage:Set(Hero.rage)
end

return Portrait
