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

--- The figure steps forward with its flourish. If its model has failed to load, the stage stays empty and the class can still be chosen.
function Stage.Show(characterType, outfit)
  Stage.Clear()
  shown = ManagerUtil.MySceneManager.NextScene:GetCharacterGO(Classes[characterType].id .. "Demo")
  if shown then
    restingAngles = shown.Transform.LocalEulerAngles
    shown:SetActive(true)
    shown:GetComponent(StageFigure):Dress(outfit)
  end
end

function Stage.Greet()
  if alive(shown) then
    shown:GetComponent(StageFigure):Greet()
  end
end

function Stage.Turn(pixels)
  if alive(shown) then
    shown.Transform:Rotate(Vector3(0, -pixels / Screen.Width * DEGREES_PER_SCREEN_WIDTH, 0))
  end
end

return Stage
