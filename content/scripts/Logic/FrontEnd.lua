--- Which panel stands when, from the title over the stage to the world's gate, and back.
local Curtain = require "Ui/Curtain"
local Notifications = require "Core/Notifications"
local Panels = require "Ui/Panels"
local Prompts = require "Ui/Prompts"
local Roster = require "Logic/Roster"
local Session = require "Logic/Session"
local Sound = require "Core/Sound"
local Texts = require "Core/Texts"
local World = require "Logic/World"

local FrontEnd = {}
local atTitle = true

-- At once: nothing of the old scene may be seen fading over the new one.
local function clear()
  Prompts.StopWaiting()
  Panels.CloseAll()
end

local function showTitle(opened)
  atTitle = true
  clear()
  Panels.Open("Account", { opened = opened })
  Sound.PlayMusic "Door/Title"
end

local function isChangingScene()
  return ManagerUtil.MySceneManager.IsChangingState or LuaHelper.GetPanelManager():ContainsPanel "LoadingPanel"
end

-- A change of scene can't be turned round. It closes what is opened meanwhile, and a map resumes play, even without a session.
local function onceSceneStands(act)
  Routine.Start(function()
    if isChangingScene() then
      Routine.WaitUntil(function() return not isChangingScene() end)
      if not Session.IsAdmitted() then
        Session.Drop(GameStateSection.NormalLogoutSection)
      end
    end
    act()
  end)
end

local function returnToTitle()
  Session.Drop()
  if atTitle then
    return showTitle()
  end
  onceSceneStands(function()
    clear()
    Notifications.Send("GameMain", "ReturnToLogin")
  end)
end

local function onGameReset(toLogin)
  if toLogin then
    Curtain.Lift()
    showTitle()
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
  onceSceneStands(function()
    Prompts.Ask { text = text, confirm = "dialog.log_in_again", confirmed = returnToTitle, cancel = false, isLast = true }
  end)
end

local function showStage()
  clear()
  Curtain.Lift()
  Sound.PlayMusic "Door/Stage"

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

-- The wait is not brief while the link is being restored; a question that stood before is void then.
local function onWait(brief)
  if not brief then
    Panels.Close "Dialog"
  end
  Prompts.Wait(brief and "wait.moment" or "wait.reconnect")
end

local function logOut()
  Prompts.Wait "wait.logout"
  Session.LogOut(returnToTitle)
end

local function onUnanswered(isReconnecting)
  if not isReconnecting then
    Prompts.StopWaiting()
    Prompts.Tip "problem.NoAnswer"
  end
end

--- Not from inside a copy.
function FrontEnd.ReturnToRoster()
  Prompts.Wait "wait.characters"
  Roster.Leave(function(problem)
    if problem then
      return tellAndReturn(problem)
    end
    onceSceneStands(function()
      -- From a copy no way leads to the stage.
      if World.IsCopy() then
        return returnToTitle()
      end
      clear()
      Notifications.Send("GameMain", "ReturnToSelectCharacter")
    end)
  end)
end

function FrontEnd.AskToLogOut()
  Prompts.Ask { text = "roster.log_out.question", confirm = "roster.log_out", confirmed = logOut }
end

function FrontEnd.EnterGame(character)
  Prompts.Wait "wait.enter"
  Roster.Enter(character, function(problem)
    if problem then
      Prompts.Tell(problem)
    end
  end)
end

--- The loading screen stays until the login form stands behind it.
function FrontEnd.Open()
  Session.Admitted:Listen(onAdmitted)
  Session.Queued:Listen(onQueued)
  Session.Failed:Listen(onFailed)
  Session.Unanswered:Listen(onUnanswered)
  Session.Lost:Listen(function(problem) tellAndReturn(problem or "problem.LinkLost") end)
  Notifications.Listen("Wait", "StartWait", onWait)
  Notifications.Listen("Wait", "StopWait", Prompts.StopWaiting)
  Notifications.Listen("CloseSelectChactracterPanel", nil, clear)
  Notifications.Listen("PushSelectCharacter", nil, showStage)
  Notifications.Listen("GameMain", "GameRevert", onGameReset)
  Notifications.Listen("Prompt", "ReloginConfirm", function(text) tellAndReturn(Texts.KeyOf(text)) end)
  Notifications.Listen("Prompt", "ReconnectConfirm", askToReconnect)
  showTitle(function()
    Curtain.Lift()
    Notifications.Send("Loading", "PopLoadingPanel")
  end)
end

return FrontEnd
