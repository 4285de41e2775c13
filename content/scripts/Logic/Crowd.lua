--- How many other players are drawn. The compiled layer shares the places out only when it is told their number,
--- so it is told on arrival, and again when somebody has left one.
local Notifications = require "Core/Notifications"
local World = require "Logic/World"

local Crowd = {}

local PLAYERS_BY_QUALITY = { 10, 15, 20 }
local sharing

local function share()
  local count = PLAYERS_BY_QUALITY[ManagerUtil.QualityManager.Quality] or PLAYERS_BY_QUALITY[1]
  Notifications.Send("Setting", "SetPlayerCount", count)
end

-- Once for all who leave in one frame.
local function shareSoon()
  Routine.Stop(sharing)
  sharing = Routine.Start(function()
    Routine.NextFrame()
    share()
  end)
end

function Crowd.Start()
  World.Entered:Listen(share)
  Notifications.Listen("Player", "RemovePlayer", shareSoon)
  require("Logic/Settings").Changed:Listen(shareSoon)
end

return Crowd
