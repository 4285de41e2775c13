--- The account's characters. Every request ends in done(problem), where the problem is nil or a key of the locales.
local Notifications = require "Core/Notifications"
local Problems = require "Logic/Problems"
local Sections = require "Logic/Sections"
local Session = require "Logic/Session"

local Roster = { CAPACITY = 4, LONGEST_NAME = 12, characters = {} }

local function ask(subject, fields, done, succeeded)
  Network.Ask(subject, fields, function(answer)
    local problem = Problems.Of(answer)
    if not problem then
      succeeded(answer)
    end
    done(problem)
  end)
end

function Roster.Fetch(done)
  ask("GetCharacterList", {}, done, function(answer)
    Roster.characters = answer.characterInfo
  end)
end

--- What the server would say to the name, as far as the client can know.
function Roster.CheckName(name)
  local _, length = name:gsub("[^\128-\191]", "")
  if length == 0 then
    return "problem.NameEmpty"
  elseif length > Roster.LONGEST_NAME then
    return "problem.NameTooLong"
  elseif name:find "[|<>%c]" then
    return "problem.NameInvalid"
  end
end

function Roster.Create(name, characterType, done)
  ask("CreateCharacter", { characterName = name, characterType = characterType }, done, function(answer)
    table.insert(Roster.characters, answer.characterInfo)
  end)
end

function Roster.Delete(character, done)
  ask("DeleteCharacter", { characterGUID = character.characterGUID }, done, function(answer)
    for place, other in ipairs(Roster.characters) do
      if other.characterGUID == answer.characterGUID then
        return table.remove(Roster.characters, place)
      end
    end
  end)
end

--- Done when all of the character's data has come.
function Roster.Enter(character, done)
  Sections.Enter(Sections.EnterGame)
  Notifications.Send("GameMain", "CharacterEnterGame", Session.Account())
  Network.Ask("EnterGame", { characterGUID = character.characterGUID, characterName = character.characterName }, function(answer)
    if Problems.Of(answer) then
      Sections.Enter(Sections.CharacterMenu)
      return done(Problems.Of(answer))
    end
    Network.Await("S2C_CharacterInfoBegin", function() Sections.Enter(Sections.LoadData) end)
    Network.Await("S2C_CharacterInfoEnd", function() done() end)
  end)
end

--- Back from an entry that has led to no map. The models forget the character as they do on the way back from the world.
function Roster.Leave(done)
  ask("Back2CharacterList", {}, done, function()
    Notifications.Send("StartUp", "Dispose")
    Notifications.Send("StartUp", "Revert")
    Sections.Enter(Sections.CharacterMenu)
  end)
end

return Roster
