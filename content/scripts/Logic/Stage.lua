--- The figures on the character stage. One is shown at a time.
local Classes = require "Config/Classes"

local Stage = { EVERYDAY = 1, FESTIVE = 2 }
local DEGREES_PER_SCREEN_WIDTH = 720
local shown, restingAngles

function Stage.Clear()
  if alive(shown) then
    shown.Transform.LocalEulerAngles = restingAngles
    shown:SetActive(false)
  end
  shown = nil
end

--- The figure steps forward with its flourish.
function Stage.Show(characterType, outfit)
  Stage.Clear()
  shown = ManagerUtil.MySceneManager.NextScene:GetCharacterGO(Classes[characterType].id .. "Demo")
  restingAngles = shown.Transform.LocalEulerAngles
  shown:SetActive(true)
  shown:GetComponent(StageFigure):Dress(outfit)
end

function Stage.Greet()
  if alive(shown) then
    shown:GetComponent(StageFigure):Greet()
  end
end

--- Dragging over the node turns the figure.
function Stage.TurnBy(panel, path)
  panel.behaviour:AddDrag(panel:Find(path), function(_, event)
    if alive(shown) then
      shown.Transform:Rotate(Vector3(0, -event.Delta.x / Screen.Width * DEGREES_PER_SCREEN_WIDTH, 0))
    end
  end)
end

return Stage
