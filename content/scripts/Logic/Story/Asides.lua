--- What is said on the way: the crane's remark on each stretch of the cart's long road, one when robbers have broken the cart open,
--- and in the cave what the lamps do. Whoever comes back there later is asked for a friendly bout.
local Copy = require "Logic/Copy"
local Fight = require "Logic/Fight"
local Guide = require "Logic/Guide"
local Narrator = require "Logic/Story/Narrator"
local Quests = require "Logic/Story/Quests"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local Asides = {}

-- The narrator and the chapter's name come first.
local SECONDS_BEFORE_A_REMARK = 9

local TOWN, VALLEY, CAVE, DEEP_CAVE = 1, 2, 1102, 1501
local THE_KEEPER_OF_THE_LAMPS = 10

-- Whoever does not see the cart, or has not called for it yet, hears nothing.
local METRES_FROM_THE_CART = 15

-- By map and quest.
local REMARKS = {
  [TOWN] = { [7] = "guide.road.1" },
  [VALLEY] = { [7] = "guide.road.2", [19] = "guide.road.3", [21] = "guide.road.4" },
}

local heard, remark, since, guardians, discovery

local function watch()
  local quest = World.isStanding and Quests.AtWork(Quests.ESCORT)
  local present = quest and HeroView.HasCartWithin(METRES_FROM_THE_CART) and (REMARKS[World.copyId] or {})[quest.ID] or nil
  if present ~= remark then
    remark, since = present, Time.Now
  elseif present and not heard[present] and math.min(Time.Now - since, Fight.SecondsOfPeace()) >= SECONDS_BEFORE_A_REMARK then
    heard[present] = true
    Guide.Say(present)
  end
end

-- The hero finds the lamps in a scene, which hides the interface. Until then nobody has seen them.
local function awaitDiscovery()
  local camera = LuaHelper.GetPanelManager().GuiCamera
  Routine.WaitUntil(function() return not camera.Enabled end)
  Routine.WaitUntil(function() return camera.Enabled end)
  Guide.Say "guide.cave.found"
end

local function watchTheGuardian()
  local before = guardians
  guardians = World.copyId == CAVE and Copy.wave == Copy.WaveCount() and Copy.foes or nil
  if guardians == 1 and before ~= 1 then
    Routine.Stop(discovery)
    discovery = Routine.Start(awaitDiscovery)
  elseif guardians == 0 and before == 1 then
    Guide.Say "guide.cave.free"
  end
end

local function greetTheGuardian()
  if World.copyId == DEEP_CAVE and Copy.wave == Copy.WaveCount() and Quests.IsDone(THE_KEEPER_OF_THE_LAMPS) then
    Narrator.Speaks:Raise(Texts.Get "guardian.bout")
  end
end

function Asides.Reset()
  Routine.Stop(discovery)
  heard, remark, since = {}, nil, 0
  guardians = nil
end

function Asides.Start()
  Looper.Frame:Add(watch)
  World.Left:Listen(function() Routine.Stop(discovery) end)
  Copy.Changed:Listen(watchTheGuardian)
  Copy.WaveBegun:Listen(greetTheGuardian)
  Quests.Lost:Listen(function() Guide.Say "guide.road.lost" end)
end

return Asides
