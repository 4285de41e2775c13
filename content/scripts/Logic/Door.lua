--- Which panel stands when, from the title to the stage and back.
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Roster = require "Logic/Roster"
local Session = require "Logic/Session"
local Sound = require "Core/Sound"
local Texts = require "Core/Texts"

local Door = {}
local atTitle, entered = true, nil

local function showTitle(opened)
  atTitle = true
  Prompts.StopWaiting()
  Panels.CloseAll()
  Panels.Open("Account", { opened = opened })
  Sound.PlayMusic "Title"
end

local function returnToTitle()
  Session.Drop()
  if atTitle then
    showTitle()
  else
    Prompts.StopWaiting()
    Panels.CloseAll()
    Notifications.Send("GameMain", "ReturnToLogin")
  end
end

local function onAdmitted()
  Panels.Close "Queue"
  Prompts.Wait "wait.characters"
  Roster.Fetch(function(problem)
    if problem then
      return Session.Fail(problem)
    end
    atTitle = false
    Notifications.Send("GameMain", "LoginSuccess")
  end)
end

local function onQueued(place)
  Prompts.StopWaiting()
  if not Panels.IsOpen "Queue" then
    Panels.Open("Queue", { place = place })
  end
end

local function onFailed()
  Prompts.StopWaiting()
  Panels.Close "Queue"
end

local function tellAndReturn(text)
  Prompts.Ask { text = text, confirm = "dialog.log_in_again", confirmed = returnToTitle, cancel = false }
end

local function showStage()
  Prompts.StopWaiting()
  Panels.CloseAll()
  Sound.PlayMusic "Stage"

  -- The link may have broken while the stage was loading.
  if Session.IsAdmitted() then
    Panels.Open(#Roster.characters > 0 and "Roster" or "Creation")
  else
    tellAndReturn "problem.LinkLost"
  end
end

local function askToReconnect(text)
  Prompts.Ask {
    text = Texts.KeyOf(text),
    confirm = "dialog.try_again",
    confirmed = function() Notifications.Send("GameMain", "TryReconnect") end,
    cancel = "dialog.log_in_again",
    cancelled = returnToTitle,
  }
end

local function logOut()
  Prompts.Wait "wait.logout"
  Session.LogOut(returnToTitle)
end

local function returnToRoster()
  Prompts.Wait "wait.characters"
  Roster.Leave(function(problem)
    Prompts.StopWaiting()
    return problem and tellAndReturn(problem)
  end)
end

-- The character is in the game, but there is no map to load.
local function tellOfClosedGates(character)
  Prompts.Ask {
    title = "enter.title",
    text = "enter.no_world",
    values = { character.characterName },
    confirm = "enter.back",
    confirmed = returnToRoster,
    cancel = false,
  }
end

function Door.AskToLogOut()
  Prompts.Ask { text = "roster.log_out.question", confirm = "roster.log_out", confirmed = logOut }
end

function Door.EnterGame(character)
  Prompts.Wait "wait.enter"
  Roster.Enter(character, function(problem)
    if problem then
      return Prompts.Tell(problem)
    end
    entered = character
    tellOfClosedGates(character)
  end)
end

--- The loading screen stays until the login form stands behind it.
function Door.Open()
  Session.Admitted:Listen(onAdmitted)
  Session.Queued:Listen(onQueued)
  Session.Failed:Listen(onFailed)
  Session.Lost:Listen(function() tellAndReturn "problem.LinkLost" end)
  Network.Listen("S2C_ReconnectOver", function() tellOfClosedGates(entered) end)
  Notifications.Listen("PushSelectCharacter", nil, showStage)
  Notifications.Listen("GameMain", "GameRevert", function(toLogin) return toLogin and showTitle() end)
  Notifications.Listen("Prompt", "ReloginConfirm", function(text) tellAndReturn(Texts.KeyOf(text)) end)
  Notifications.Listen("Prompt", "ReconnectConfirm", askToReconnect)
  showTitle(function() Notifications.Send("Loading", "PopLoadingPanel") end)
end

return Door
