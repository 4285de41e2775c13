--- The lamp that the story has the hero set on the water. It drifts until the map is left.
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local PondLamp = {}

local LAMP = 7002

-- Of the way that is left, in each second.
local DRIFT = 0.13
local BOB_METRES, BOBS_A_SECOND = 0.04, 0.4

local function drift(node)
  local lamp, goal, seconds = node:FindChild("Lamp").Transform, node:FindChild("Goal").Transform.LocalPosition, 0
  while alive(node) do
    local bob = math.sin(seconds * BOBS_A_SECOND * 2 * math.pi) * BOB_METRES
    lamp.LocalPosition = goal * (1 - math.exp(-DRIFT * seconds)) + Vector3(0, bob, 0)
    seconds = seconds + select(2, Routine.NextFrame())
  end
end

local function launch(quest)
  LuaHelper.GetResManager():LoadPrefab("Effect", "Story", "PondLamp", function(template)
    if World.isStanding and World.copyId == quest.copy then
      Routine.Start(drift, template:Instantiate())
    end
  end)
end

function PondLamp.Start()
  Quests.Completed:Listen(function(quest) return quest.goal == Quests.USE and quest.target == LAMP and launch(quest) end)
end

return PondLamp
