--- What all who are near see of a wedding: the two bow, and lanterns rise around them.
local Hero = require "Logic/Hero"
local Signal = require "Core/Signal"
local Sound = require "Core/Sound"
local World = require "Logic/World"

local Wedding = {
  --- With both names.
  Held = Signal.New(),
}

-- Until both stand on their own feet; then until the last lantern is out.
local SECONDS_TO_DISMOUNT, SECONDS_TO_SEE_IT = 0.6, 12

local function bow(spouse, other)
  if CharacterView.IsAlive(spouse.objectID) then
    if spouse.objectID == Hero.objectId then
      CharacterView.Face(other.objectID)
    end
    CharacterView.Perform(spouse.objectID, "Greet")
  end
end

local function celebrate(template, spouse)
  if World.isStanding and CharacterView.IsAlive(spouse.objectID) then
    local lanterns = template:Instantiate()
    lanterns.Transform.Position = CharacterView.Position(spouse.objectID)
    Routine.Wait(SECONDS_TO_SEE_IT)
    if alive(lanterns) then
      lanterns:Destroy()
    end
  end
end

local function hold(news)
  Sound.Play "QuestDone"
  Wedding.Held:Raise(news.husband.characterName, news.wife.characterName)
  Routine.Wait(SECONDS_TO_DISMOUNT)
  bow(news.husband, news.wife)
  bow(news.wife, news.husband)
  LuaHelper.GetResManager():LoadPrefab("Effect", "Story", "Wedding", function(template)
    Routine.Start(celebrate, template, news.husband)
    Routine.Start(celebrate, template, news.wife)
  end)
end

function Wedding.Start()
  Network.Listen("S2C_BroadcastMarriage", function(news)
    if news.husband and news.wife then
      Routine.Start(hold, news)
    end
  end)
end

return Wedding
