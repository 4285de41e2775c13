--- What the pages of the company window share.
local Classes = require "Config/Classes"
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

--- Rows of the heroes nearby whose GUID fits, each with a button that invites them.
function Parts.Invitable(panel, fits, invite)
  local rows = {}
  for _, hero in ipairs(panel.met or {}) do
    rows[#rows + 1] = fits(hero.teamerId) and {
      icon = hero.characterType,
      title = hero.teamerName,
      detail = Parts.ClassAndLevel(hero.characterType, hero.teamerLevel),
      actions = { Parts.Action("company.invite", function() invite(hero.teamerId, hero.teamerName) end) },
    } or nil
  end
  return rows
end

return Parts
