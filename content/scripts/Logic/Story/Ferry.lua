--- The Ferryman. He shows the list of his trips, but when the story asks for one of them he casts off at once.
local Copies = require "Config/Copies"
local Fields = require "Core/Fields"
local Hero = require "Logic/Hero"
local Narrator = require "Logic/Story/Narrator"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Ferry = { MAN = 6 }

--- Whether he rows to that copy.
function Ferry.Serves(copyId)
  return (Copies[copyId] or {}).icon ~= nil
end

-- Whoever comes straight from the last trip sees first what they have won there, unless something else holds that up.
local SECONDS_FOR_GIFTS = 10

-- Who is so far away by then, or has opened a window, has changed their mind.
local METRES_TO_THE_BOAT = 1

local boarding

local function board()
  if Narrator.HasGifts() then
    local place, latest = Hero.Position(), Time.UnscaledNow + SECONDS_FOR_GIFTS
    Routine.WaitUntil(function() return not Narrator.HasGifts() or Time.UnscaledNow > latest end)
    if (Hero.Position() - place):Length() > METRES_TO_THE_BOAT or not Panels.IsOnTop(Panels.Find "Hud") then
      return
    end
  end
  local trip = Quests.AtWork(Quests.COPY)
  if trip and Ferry.Serves(trip.copy) then
    World.Travel(trip.copy)
  else
    Panels.Open "Ferry"
  end
end

local function turnBack()
  Routine.Stop(boarding)
end

function Ferry.Start()
  World.Left:Listen(turnBack)
  Notifications.Listen("Npc", "ClickFunctionNpc", function(npc)
    turnBack()
    boarding = Fields.Numbers(npc) == Ferry.MAN and Routine.Start(board) or nil
  end)
end

return Ferry
