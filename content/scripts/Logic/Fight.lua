--- Whether the hero is in a fight: somebody with whom they have just traded blows still stands.
local Hero = require "Logic/Hero"

local Fight = {}

-- Whoever has not struck or been struck for so long has given up.
local SECONDS_TO_GIVE_UP = 6

-- When each foe last did, by object id; and when there was last a fight.
local blows, foughtAt

-- Poison goes on without a foe.
local function onHealth(change)
  local source, victim, hero = change.objectId, change.targetId, Hero.objectId
  if change.blood < 0 and source ~= victim and (source == hero or victim == hero) then
    foughtAt = Time.UnscaledNow
    blows[source == hero and victim or source] = foughtAt
  end
end

function Fight.SecondsOfPeace()
  local now = Time.UnscaledNow
  for id, struckAt in pairs(blows) do
    if now - struckAt > SECONDS_TO_GIVE_UP or not CharacterView.IsAlive(id) then
      blows[id] = nil
    else
      foughtAt = now
    end
  end
  return now - foughtAt
end

function Fight.Reset()
  blows, foughtAt = {}, -math.huge
end

function Fight.Start()
  Network.Listen("S2C_RoleHPChange", onHealth)
end

return Fight
