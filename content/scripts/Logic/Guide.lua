--- What the crane says and points at: text, a key of the locales, and button, the name of a node of the HUD. Either may be nil.
--- In the tutorial its level script decides that. Later there are a few hints, each given until it has been followed once.
local AutoPlay = require "Logic/AutoPlay"
local Hero = require "Logic/Hero"
local Hud = require "Ui/Hud"
local Milestones = require "Logic/Milestones"
local Narrator = require "Logic/Story/Narrator"
local Notifications = require "Core/Notifications"
local Signal = require "Core/Signal"
local World = require "Logic/World"

local Guide = { Changed = Signal.New() }

local SHOWN = 0
local HINT_SECONDS = 7
local SECONDS_BEFORE_IT_COMES_AGAIN = 120

-- By the button that each is about: when it helps.
local HINTS = {
  Potion = function() return Hero.health * 5 < Hero.Attribute(Hero.MAX_HEALTH) * 2 end,
  Morph = function() return Hero.rage >= 1 and not Hero.isDead end,
  AutoPlay = function() return AutoPlay.isFighting and World.IsCopy() end,
}

local offered, hinting
local quietUntil = 0

local function show(text, button)
  Guide.text, Guide.button, Hud.hasRemark = text, button, text ~= nil and button == nil
  Guide.Changed:Raise()
end

local function endHint()
  Routine.Stop(hinting)
  hinting = nil
  show(nil, nil)
end

--- For a few seconds, in place of whatever was being said.
function Guide.Say(text, button)
  Routine.Stop(hinting)
  show(text, button)
  hinting = Routine.Start(function()
    Routine.WaitUnscaled(HINT_SECONDS)
    hinting = nil
    endHint()
  end)
end

local function isFresh(button)
  return offered[button] and Time.UnscaledNow - offered[button] < SECONDS_BEFORE_IT_COMES_AGAIN
end

local function offerHints()
  if hinting or Time.UnscaledNow < quietUntil or not World.isStanding or World.copyId == World.TUTORIAL then
    return
  end
  for button, isDue in pairs(HINTS) do
    if not Milestones.Has(button) and not isFresh(button) and isDue() and Hud.CanPress(button) then
      offered[button] = Time.UnscaledNow
      return Guide.Say("guide.hint." .. button, button)
    end
  end
end

-- A hint that something cuts off comes again after that.
local function cutOff()
  if hinting and Guide.button then
    offered[Guide.button] = nil
    endHint()
  end
end

-- The story's lines stand where the hints do.
local function makeRoomForStory()
  quietUntil = Time.UnscaledNow + Narrator.SECONDS
  cutOff()
end

local function watch()
  if not (hinting and Guide.button) then
    offerHints()
  elseif not HINTS[Guide.button]() then
    endHint()
  elseif not Hud.CanPress(Guide.button) then
    cutOff()
  end
end

local function onPressed(button)
  if World.copyId == World.TUTORIAL then
    return button == Guide.button and Notifications.Send("Guide", "ClickGuideBtn")
  end
  if HINTS[button] and (offered[button] or HINTS[button]()) then
    Milestones.Pass(button)
  end
  if button == Guide.button then
    endHint()
  end
end

function Guide.Reset()
  offered = {}
  endHint()
end

function Guide.Start()
  Narrator.Speaks:Listen(makeRoomForStory)
  Notifications.Listen("SetGuideDialogContent", nil, function(body) show(body[1] == SHOWN and body[2] or nil, Guide.button) end)
  Notifications.Listen("StartGuide", nil, function(body) show(Guide.text, body[1]) end)
  Notifications.Listen("ShowGuideMask", nil, function() show(Guide.text, nil) end)
  Hud.Pressed:Listen(onPressed)
  Looper.Frame:Add(watch)
  World.Left:Listen(endHint)
end

return Guide
