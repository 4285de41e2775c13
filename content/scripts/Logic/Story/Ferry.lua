--- The Ferryman. He shows the list of his trips, but when the story asks for one of them he casts off at once.
local Copies = require "Config/Copies"
local Fields = require "Core/Fields"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Quests = require "Logic/Story/Quests"
local World = require "Logic/World"

local Ferry = { MAN = 6 }

--- Whether he rows to that copy.
function Ferry.Serves(copyId)
  return (Copies[copyId] or {}).icon ~= nil
end

local function board(npc)
  if Fields.Numbers(npc) ~= Ferry.MAN then
    return
  end
  local trip = Quests.AtWork(Quests.COPY)
  if trip and Ferry.Serves(trip.copy) then
    World.Travel(trip.copy)
  else
    Panels.Open "Ferry"
  end
end

function Ferry.Start()
  Notifications.Listen("Npc", "ClickFunctionNpc", board)
end

return Ferry
