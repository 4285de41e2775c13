--- The way to the next level, along the foot of the screen.
local Gauge = require "Ui/Gauge"
local Hero = require "Logic/Hero"

local Experience = require("Ui/Widget").Define "Experience"

function Experience:OnOpen()
  self.bar = Gauge.New(self, "Bar")
  self:Listen(Hero.Changed, self.Refresh)
  self:Refresh()
end

function Experience:Refresh()
  self.bar:Set(Hero.Progress())
end

return Experience
