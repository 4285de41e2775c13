--- The crane's talk on the cart's long road: a remark at each stretch of the last map.
local Guide = require "Logic/Guide"
local Hero = require "Logic/Hero"
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Asides = {}

-- Metres from the goal, at which each is due.
local STRETCHES = { 150, 115, 80, 40 }

local said

local function stretchOf(quest)
  local hero = Hero.Position()
  local metres, stretch = Vector2(hero.x - quest.at[1], hero.z - quest.at[2]):Length(), 0
  while STRETCHES[stretch + 1] and metres < STRETCHES[stretch + 1] do
    stretch = stretch + 1
  end
  return stretch
end

local function watch()
  local quest = World.isStanding and alive(Hero.node) and Quests.AtWork(Quests.ESCORT)
  local stretch = quest and quest.copy == World.copyId and stretchOf(quest) or 0
  if stretch > said then
    said = stretch
    Guide.Say("guide.road." .. stretch)
  end
end

function Asides.Reset()
  said = 0
end

function Asides.Start()
  Looper.Frame:Add(watch)
end

return Asides
