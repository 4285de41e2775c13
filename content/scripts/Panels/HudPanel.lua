--- What lies over the world. It opens its widgets, and gives them the keys while nothing covers it.
local Hud = require "Ui/Hud"
local Motion = require "Ui/Motion"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Widget = require "Ui/Widget"
local widgetNames = require("Config/Features").widgets

local HudPanel = require("Ui/Panel").Define "Hud"
HudPanel.isBackdrop = true

local INTERFACE_LAYER = 5

function HudPanel:OnOpen(arguments)
  self.buttonsByKey, self.explained, self.ticking = {}, {}, {}
  self.group = self.node:GetComponent(Group)
  self.camera = LuaHelper.GetPanelManager().GuiCamera
  for _, name in ipairs(widgetNames) do
    Routine.Start(self.OpenWidget, self, name)
  end
  self:Listen(Hud.VisibilityChanged, self.ShowOrHide)
  self:ShowOrHide()
  self:Start("frames", self.RunFrames, self)
  arguments.opened()
end

function HudPanel:OpenWidget(name)
  local widget = Widget.Attach(require("Hud/" .. name), self)
  widget:OnOpen()
  if widget.OnFrame then
    table.insert(self.ticking, widget)
  end
end

function HudPanel:ShowOrHide()
  self.group.Touchable = not Hud.IsHidden()
  self:Start("fade", Motion.Fade, self.group, Hud.IsHidden() and 0 or 1, Motion.CLOSE)
end

--- Whether the pointer could reach the HUD. A cutscene switches the interface's camera off, or moves the panels to another layer.
function HudPanel:IsWithinReach()
  return Panels.HasKeys(self) and not Hud.IsHidden() and self.camera.Enabled and self.node.Layer == INTERFACE_LAYER
end

function HudPanel:RunFrames()
  while true do
    local _, seconds = Routine.NextFrame()
    self.hasKeys = self:IsWithinReach()
    if self.hasKeys then
      self:PressButtons()
    end
    for _, widget in ipairs(self.ticking) do
      self:Tick(widget, seconds)
    end
  end
end

-- One widget's error must not freeze the others, nor fill the log in every frame.
function HudPanel:Tick(widget, seconds)
  local isSound, problem = xpcall(widget.OnFrame, debug.traceback, widget, seconds)
  if not isSound and problem ~= widget.lastProblem then
    widget.lastProblem = problem
    Routine.Start(error, problem, 0)
  end
end

function HudPanel:PressButtons()
  -- Tab is a button's key here. If it also moved the focus, Space would press whatever had got that.
  Focus.Current = nil
  for key, button in pairs(self.buttonsByKey) do
    if Input.WasPressed(key) then
      button:Click()
    end
  end
end

function HudPanel:OnEscape()
  if self:IsWithinReach() then
    self:Get("Menu/Settings", Button):Click()
  elseif not self.camera.Enabled then
    Notifications.Send("Cutscene", "StopCutscene")
  end
end

return HudPanel
