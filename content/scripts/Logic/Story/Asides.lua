--- The crane's talk on the cart's long road: a remark on each stretch of it, and one when robbers have broken the cart open.
local Guide = require "Logic/Guide"
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Asides = {}

-- The chapter's name and the narrator come first.
local SECONDS_BEFORE_A_REMARK = 9

local heard, count, stretch, since

local function watch()
  local quest = World.isStanding and Quests.AtWork(Quests.ESCORT)
  local present = quest and quest.ID * 1000 + World.copyId or nil
  if present ~= stretch then
    stretch, since = present, Time.Now
  elseif present and not heard[present] and Time.Now - since >= SECONDS_BEFORE_A_REMARK then
    heard[present], count = true, count + 1
    Guide.Say("guide.road." .. count)
  end
end

function Asides.Reset()
  heard, count, stretch, since = {}, 0, nil, 0
end

function Asides.Start()
  Looper.Frame:Add(watch)
  Quests.Lost:Listen(function() Guide.Say "guide.road.lost" end)
end

return Asides
