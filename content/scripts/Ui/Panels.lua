--- Opens and closes panels by their short names, and gives the keys to the one on top.
local Motion = require "Ui/Motion"

local Panels = {}

-- By name, from the request until the end of the closing motion; and those that take keys, the newest last.
local panels, stack = {}, {}
local focusBefore

local SECONDS_TO_NOTICE = 0.45

local function reveal(panel, to)
  Motion.Reveal(panel.content:GetComponent(Group), panel.content:FindChild "Window", to)
end

local function destroy(name)
  local panel = panels[name]
  panels[name] = nil
  if panel.node then
    panel:Release()
  end
  LuaHelper.GetPanelManager():ClosePanel(name)
end

local function offerFocus(panel)
  if panel and panel.FirstField and not Focus.Current then
    panel:FirstField():TakeFocus()
  end
end

local function leaveStack(panel)
  for place, other in ipairs(stack) do
    if other == panel then
      table.remove(stack, place)
      if place > #stack then
        Focus.Current = alive(panel.focusBelow) and panel.focusBelow or nil
        offerFocus(stack[#stack])
      end
      return
    end
  end
end

local function takesKeys(panel)
  return not (panel.isOverlay or panel.isPassive)
end

-- Nobody can mean a click or a key for a panel that comes unbidden before they have seen it.
local function isUnbidden(panel)
  return panel.isUnbidden or panel.arguments.isUnbidden
end

local function awaitNotice(panel)
  local group = panel.content:GetComponent(Group)
  group.Touchable, panel.isUnnoticed = false, true
  Routine.WaitUnscaled(SECONDS_TO_NOTICE)
  group.Touchable, panel.isUnnoticed = true, false
end

local function appear(panel)
  if panel.isBackdrop then
    table.insert(stack, 1, panel)
  elseif takesKeys(panel) then
    panel.focusBelow, Focus.Current = Focus.Current, nil
    table.insert(stack, panel)
  end
  panel:OnOpen(panel.arguments)
  offerFocus(panel)
  panel:Start("reveal", reveal, panel, 1)
  if isUnbidden(panel) then
    panel:Start("notice", awaitNotice, panel)
  end
end

-- What was on its way when the session ended must not cover the way back to the login.
local function comesTooLate(panel)
  return takesKeys(panel) and not panel.isBackdrop and not panel.arguments.isLast
    and Panels.IsOpen "Dialog" and panels.Dialog.arguments.isLast
end

--- The panel's script is Panels/<name>Panel, its template the one of that name in the bundle UI/<name>.
--- An open panel of that name makes room for the new one.
function Panels.Open(name, arguments)
  local panel = setmetatable({ name = name, arguments = arguments or {} }, require("Panels/" .. name .. "Panel"))
  if comesTooLate(panel) then
    return
  end
  if panels[name] then
    Panels.Close(name, true)
  end
  panels[name] = panel
  LuaHelper.GetPanelManager():CreatePanel(name, name .. "Panel", panel, function()
    -- Asked for again while it loaded: the first load is the one that arrives, and serves the last wish.
    panel.arguments = panels[name].arguments
    panels[name] = panel
    if comesTooLate(panel) then
      destroy(name)
    else
      appear(panel)
    end
  end)
end

--- The panel, once it is there and until it closes.
function Panels.Find(name)
  local panel = panels[name]
  return panel and panel.node and not panel.closed and panel or nil
end

--- Also while it is loading.
function Panels.IsOpen(name)
  return panels[name] ~= nil and not panels[name].closed
end

function Panels.Close(name, atOnce)
  local panel, wasOpen = panels[name], Panels.Find(name)
  if wasOpen then
    panel:Stop "notice"
    panel.closed = true
    panel.content:GetComponent(Group).Touchable = false
    leaveStack(panel)
  end
  if panel and (atOnce or not panel.node) then
    destroy(name)
  elseif wasOpen then
    panel:Start("reveal", function()
      reveal(panel, 0)
      destroy(name)
    end)
  end
end

--- All at once, but the overlays, which stay for the whole run.
function Panels.CloseAll()
  for name, panel in pairs(panels) do
    if not panel.isOverlay then
      Panels.Close(name, true)
    end
  end
end

local function isOnItsWay()
  for _, panel in pairs(panels) do
    if not panel.node and takesKeys(panel) and not isUnbidden(panel) then
      return true
    end
  end
end

-- Keys that are meant for a panel on its way must not reach the one below.
local function isCovered()
  local wait = Panels.Find "Wait"
  return isOnItsWay() or stack[#stack].isUnnoticed or wait and wait.isWaiting or LuaHelper.GetPanelManager():ContainsPanel "LoadingPanel"
end

--- Whether keys go to that panel, now or as soon as nothing covers it.
function Panels.IsOnTop(panel)
  return panel ~= nil and stack[#stack] == panel
end

--- Whether keys go to that panel now.
function Panels.HasKeys(panel)
  return Panels.IsOnTop(panel) and not isCovered()
end

-- A widget that had the focus has used the Enter already, and may have opened or closed something with it.
local KEYS = {
  [Key.Escape] = function(panel) panel:OnEscape() end,
  [Key.Enter] = function(panel) return panel.OnEnter and not focusBefore and panel:OnEnter() end,
  [Key.Up] = function(panel) return panel.OnArrow and panel:OnArrow(-1) end,
  [Key.Down] = function(panel) return panel.OnArrow and panel:OnArrow(1) end,
}

-- Whoever opens a window and thinks better of it need not wait until it stands.
local escapes

function Panels.RouteKeys()
  escapes = escapes or Input.WasPressed(Key.Escape)
  for key, answer in pairs(KEYS) do
    if (Input.WasPressed(key) or escapes and key == Key.Escape) and #stack > 0 and not isCovered() then
      escapes = false
      answer(stack[#stack])
      break
    end
  end
  escapes = escapes and isOnItsWay()
  focusBefore = Focus.Current
end

return Panels
