--- The loading screen ends from one frame to the next. A copy of its picture stays a moment, and dissolves into the new scene.
local Motion = require "Ui/Motion"

local Curtain = {}
local UNDER_THE_LOADING_SCREEN = 9998

--- Call it while the loading screen still stands.
function Curtain.Lift()
  local root = LuaHelper.GetPanelManager().RootCanvasTF.Node
  local picture = root:FindChild "LoadingPanel/BG"
  if not picture then
    return
  end
  local copy = NodeCopies.Instantiate(picture, root)
  local canvas, group = copy:AddComponent(Canvas), copy:AddComponent(Group)
  canvas.OverrideSorting, canvas.SortingOrder, group.Touchable = true, UNDER_THE_LOADING_SCREEN, false
  Routine.Start(function()
    Motion.Fade(group, 0, Motion.SCENE)
    copy:Destroy()
  end)
end

return Curtain
