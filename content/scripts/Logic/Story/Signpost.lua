--- Where on the present map the story goes on, for the two maps to mark.
local Ferry = require "Logic/Story/Ferry"
local Quests = require "Logic/Story/Quests"
local Sight = require "Logic/Sight"
local Tables = require "Logic/Tables"
local World = require "Logic/World"

local Signpost = {}

--- A position and the name of its mark: the townsperson who waits, the place of the work, or the portal to either. Nil if none is here.
function Signpost.Goal()
  local quest, contact = Quests.Current(), Quests.Contact()
  if not quest or World.IsCopy() then
    return nil
  end

  -- The Ferryman takes the hero to the places that he serves.
  contact = contact or Ferry.Serves(quest.copy) and Ferry.MAN
  local mark = contact and Quests.isAccepted and "quest_finished" or "quest_available"
  local copyId = contact and Tables.Row("Npc", contact).map or quest.copy
  if copyId ~= World.copyId then
    -- A cart is not to be left behind.
    return not Quests.AtWork(Quests.ESCORT) and Sight.PositionOf("Copy", copyId) or nil, mark
  elseif contact then
    return Sight.PositionOf("Npc", contact), mark
  end
  return quest.at and Vector3(quest.at[1], 0, quest.at[2]), mark
end

return Signpost
