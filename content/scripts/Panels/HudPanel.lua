--- What lies over the world. It opens its widgets, and gives them the keys while nothing covers it.
local AutoPlay = require "Logic/AutoPlay"
local Hud = require "Ui/Hud"
local Motion = require "Ui/Motion"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Widget = require "Ui/Widget"
local widgetNames = require("Config/Features").widgets

local HudPanel = require("Ui/Panel").Define "Hud"
HudPanel.isBackdrop = true

local INTERFACE_LAYER = 5

-- How long a press waits for its button: while a skill or a talk ends, or the loading screen lifts.
local PATIENCE = 0.5

function HudPanel:OnOpen(arguments)
  self.bindings, self.buttons, self.explained, self.ticking = {}, {}, {}, {}
  self.patience = 0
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
    self:HearKeys(seconds)
    if self.hasKeys then
      self:PressButton()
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

-- What is pressed while a window is open is meant for that. wasLed: auto-play had the hero at the press.
function HudPanel:HearKeys(seconds)
  self.patience = self.patience - seconds
  if self.patience < 0 or not Panels.IsOnTop(self) then
    self.pressed = nil
  end
  for key, binding in pairs(self.bindings) do
    if Input.WasPressed(key) and Panels.IsOnTop(self) then
      self.pressed, self.patience, self.wasLed = binding, binding.patience or PATIENCE, AutoPlay.isOn
      self.refused = not binding.button.Interactable and binding.button or nil
    end
  end
end

function HudPanel:PressButton()
  -- Tab is a button's key here. If it also moved the focus, Space would press whatever had got that.
  Focus.Current = nil
  local pressed = self.pressed
  if pressed and pressed.button.Interactable and (not pressed.isReady or pressed.isReady()) then
    self.pressed = nil
    pressed.button:Click()
  end
end

function HudPanel:OnEscape()
  if self:Find("FightMode/List").ActiveSelf then
    self:Show("FightMode/List", false)
  elseif self:IsWithinReach() then
    self:Get("Menu/Settings", Button):Click()
  elseif not self.camera.Enabled then
    Notifications.Send("Cutscene", "StopCutscene")
  end
end

return HudPanel
