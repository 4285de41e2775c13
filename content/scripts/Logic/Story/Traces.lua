--- The lamp of the valley's shrine is dry until the hero has filled it.
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Shrine = {}

local A_LIGHT_FOR_THE_SHRINE = 24

local function dress()
  local lamp = World.isStanding and Node.Find "ShrineLamp"
  if lamp then
    local isFilled = Quests.IsDone(A_LIGHT_FOR_THE_SHRINE)
    lamp.Transform:Find("Lit").Node:SetActive(isFilled)
    lamp.Transform:Find("Dry").Node:SetActive(not isFilled)
  end
end

function Shrine.Reset()
end

function Shrine.Start()
  World.Entered:Listen(dress)
  Quests.Changed:Listen(dress)
end

return Shrine
