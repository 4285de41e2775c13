--- Fills the board that describes a class (shared/door/ClassCard.template) wherever a panel has one.
local Classes = require "Config/Classes"
local Icons = require "Ui/Icons"
local Motion = require "Ui/Motion"
local Tables = require "Logic/Tables"

local ClassCard = {}
local SKILLS = 5

local function moveTraits(panel, traits)
  local bars, from = {}, {}
  for i = 1, #traits do
    bars[i] = panel:Get(("About/Trait%d/Bar"):format(i), Slider)
    from[i] = bars[i].Value
  end
  Motion.Run(Motion.BAR, function(share)
    for i, bar in ipairs(bars) do
      bar.Value = from[i] + (traits[i] - from[i]) * share
    end
  end)
end

-- The skill under the pointer is told in the story's place.
local function explainSkills(panel, class, skills)
  local buttons, told = {}, nil
  for i = 1, SKILLS do
    buttons[i] = panel:Get("About/Skill" .. i, Button)
  end
  while true do
    local hovered
    for i, button in ipairs(buttons) do
      hovered = button.IsHovered and skills[i] or hovered
    end
    if hovered and hovered ~= told then
      local skill = Tables.Row("Skill", hovered)
      panel:SetText("About/Story", "class.skill", skill.skillName, skill.skillDescription)
    elseif hovered ~= told then
      panel:SetText("About/Story", "class." .. class.id .. ".story")
    end
    told = hovered
    Routine.NextFrame()
  end
end

function ClassCard.Show(panel, characterType)
  local class, skills = Classes[characterType], Tables.Row("Role", characterType).skill
  panel:SetText("About/Name", "class." .. class.id)
  panel:SetText("About/Calling", "class." .. class.id .. ".calling")
  panel:SetText("About/Story", "class." .. class.id .. ".story")
  Icons.Show(panel:Get("About/Emblem", Image), "class_" .. class.id:lower())
  for i = 1, SKILLS do
    Icons.Show(panel:Get("About/Skill" .. i, Image), Tables.Row("Skill", skills[i]).skillIcon)
  end
  panel:Start("traits", moveTraits, panel, class.traits)
  panel:Start("skills", explainSkills, panel, class, skills)
end

return ClassCard
