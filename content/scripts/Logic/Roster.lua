--- The account's characters. Every request ends in done(problem), where the problem is nil or a key of the locales.
local Classes = require "Config/Classes"
local Notifications = require "Core/Notifications"
local Problems = require "Logic/Problems"
local Session = require "Logic/Session"

local Roster = { CAPACITY = 4, LONGEST_NAME = 12, characters = {} }
local FAVOURITE = "LastCharacter"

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
    -- A newer server may know classes that this client cannot show.
    Roster.characters = {}
    for _, character in ipairs(answer.characterInfo) do
      Roster.characters[#Roster.characters + 1] = Classes[character.characterType] and character
    end
  end)
end

--- The list opens on the character that was chosen or made last, also after a restart.
function Roster.Favour(character)
  Preferences.SetText(FAVOURITE, Int64.Text(character.characterGUID))
end

function Roster.FavouritePlace()
  for place, character in ipairs(Roster.characters) do
    if Int64.Text(character.characterGUID) == Preferences.GetText(FAVOURITE) then
      return place
    end
  end
  return 1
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
    Roster.Favour(answer.characterInfo)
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

--- Done when all of the character's data has come; the compiled layer goes on from there to the map.
function Roster.Enter(character, done)
  Session.EnterSection(GameStateSection.EnterGameSection)
  Notifications.Send("GameMain", "CharacterEnterGame", Session.Account())
  Network.Ask("EnterGame", { characterGUID = character.characterGUID, characterName = character.characterName }, function(answer)
    if Problems.Of(answer) then
      Session.EnterSection(GameStateSection.SelChaMenuSection)
      return done(Problems.Of(answer))
    end
    Network.Await("S2C_CharacterInfoBegin", function() Session.EnterSection(GameStateSection.LoadDataSection) end)
    Network.Await("S2C_CharacterInfoEnd", function() done() end)
  end)
end

--- Out of the game, and back to the list as it is now.
function Roster.Leave(done)
  Network.Ask("Back2CharacterList", {}, function(answer)
    if Problems.Of(answer) then
      return done(Problems.Of(answer))
    end
    Roster.Fetch(done)
  end)
end

return Roster
