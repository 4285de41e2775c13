--- It rains where the weather table says so, until the story is over. Then the town has its lamps again.
local Notifications = require "Core/Notifications"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Weather = {}

local RAIN = 1

local isStoryOver

-- A scene may have scenery for either time, under its root "Season".
local function dressScene()
  local season = Node.Find "Season"
  for _, part in ipairs(season and season.Transform.Children or {}) do
    part.Node:SetActive((part.Name == "AfterStory") == isStoryOver)
  end
end

local function check(copyId)
  local row = Tables.Row("Weather", copyId)
  if row and row.type == RAIN then
    Notifications.Send("Weather", isStoryOver and "StopRain" or "StartRain", copyId)
  end
  dressScene()
end

function Weather.SetStoryOver(isOver)
  if isOver ~= isStoryOver then
    isStoryOver = isOver
    if World.isStanding then
      check(World.copyId)
    end
  end
end

function Weather.Reset()
  isStoryOver = false
end

function Weather.Start()
  Notifications.Listen("Weather", "CheckWeather", check)
end

return Weather
