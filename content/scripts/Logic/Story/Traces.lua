--- What the story leaves behind: the shrine's lamp burns, and of the lamps in the cave there is one left.
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Traces = {}

-- A root of the scene, its part for before that quest's end, and the one for later.
local TRACES = {
  { root = "ShrineLamp", quest = 24, before = "Dry", after = "Lit" },
  { root = "CaveLamps", quest = 10, before = "Hoard", after = "Keepsake" },
}

local function dress()
  for _, trace in ipairs(TRACES) do
    local root = World.isStanding and Node.Find(trace.root)
    if root then
      local isDone = Quests.IsDone(trace.quest)
      root.Transform:Find(trace.before).Node:SetActive(not isDone)
      root.Transform:Find(trace.after).Node:SetActive(isDone)
    end
  end
end

-- In a copy the story's own cutscene shows the change.
local function onQuest()
  if not World.IsCopy() then
    dress()
  end
end

function Traces.Start()
  World.Entered:Listen(dress)
  Quests.Changed:Listen(onQuest)
end

return Traces
