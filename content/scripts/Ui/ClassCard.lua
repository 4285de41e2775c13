--- Fills the board that describes a class (shared/door/ClassCard.template) wherever a panel has one.
local Classes = require "Config/Classes"
local Icons = require "Ui/Icons"
local Motion = require "Ui/Motion"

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

function ClassCard.Show(panel, characterType)
  local class = Classes[characterType]
  panel:SetText("About/Name", "class." .. class.id)
  panel:SetText("About/Calling", "class." .. class.id .. ".calling")
  panel:SetText("About/Story", "class." .. class.id .. ".story")
  Icons.Show(panel:Get("About/Emblem", Image), "class_" .. class.id:lower())
  for i = 1, SKILLS do
    Icons.Show(panel:Get("About/Skill" .. i, Image), ("skill_%s_%d"):format(class.id:lower(), i))
  end
  panel:Start("traits", moveTraits, panel, class.traits)
end

return ClassCard
