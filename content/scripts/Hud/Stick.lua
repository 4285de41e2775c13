--- Lets the walking keys hold the joypad only while the HUD has the keys.
local Hero = require "Logic/Hero"

local Stick = require("Ui/Widget").Define "Stick"

function Stick:OnOpen()
  self.keys = self:Get(".", JoyPadKeys)
end

function Stick:OnFrame()
  self.keys.Enabled = self.hud.hasKeys and not Hero.isDead
end

return Stick
