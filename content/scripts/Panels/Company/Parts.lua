--- What the pages of the company window share.
local Classes = require "Config/Classes"
local Neighbours = require "Logic/Neighbours"
local Prompts = require "Ui/Prompts"
local Texts = require "Core/Texts"

local Parts = {}

--- The function gets the argument.
function Parts.Action(text, press, argument, isOff)
  return { text = Texts.Get(text), press = function() press(argument) end, isOff = isOff }
end

function Parts.View(panel, text, view, isOff)
  return Parts.Action(text, function() panel:Turn(view) end, nil, isOff)
end

--- For what can't be undone.
function Parts.GraveAction(text, question, name, press)
  return Parts.Action(text, Prompts.Ask, { title = text, text = question, values = { name }, confirm = text, confirmed = press, isGrave = true })
end

function Parts.ClassAndLevel(class, level)
  return Texts.Get("class." .. Classes[class].id .. ".level", level)
end

-- Who walks out of sight keeps their row while the window is open, so that no row moves from under the pointer.
local function heroesMet(panel)
  panel.met, panel.placeOf = panel.met or {}, panel.placeOf or {}
  for _, hero in ipairs(Neighbours.All()) do
    local place = panel.placeOf[hero.characterName] or #panel.met + 1
    panel.met[place], panel.placeOf[hero.characterName] = hero, place
  end
  return panel.met
end

--- Rows of the heroes nearby that fit, each with a button that invites them.
function Parts.Invitable(panel, fits, invite)
  local rows = {}
  for _, hero in ipairs(heroesMet(panel)) do
    rows[#rows + 1] = fits(hero) and {
      icon = hero.characterType,
      title = hero.characterName,
      detail = Parts.ClassAndLevel(hero.characterType, hero.level),
      actions = { Parts.Action("company.invite", invite, hero) },
    } or nil
  end
  return rows
end

return Parts
