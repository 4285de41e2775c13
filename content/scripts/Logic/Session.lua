--- From the password to the gateway, and out again: login server, gateway, queue, reconnect, logout.
local Notifications = require "Core/Notifications"
local Problems = require "Logic/Problems"
local Signal = require "Core/Signal"
local Texts = require "Core/Texts"

local Session = {
  --- With the key of the sentence that says why. The link is closed.
  Failed = Signal.New(),
  --- With the place in the queue.
  Queued = Signal.New(),
  Admitted = Signal.New(),
  --- The link has broken outside of play, where nothing reconnects, or the server has ended it with a reason: the sentence's key.
  Lost = Signal.New(),
  --- A request in play has got no answer. With whether the link is being restored: the compiled layer sees to that.
  Unanswered = Signal.New(),
}

local LOGIN_SERVER, GATEWAY = 6, 5
local SECONDS_BETWEEN_QUEUE_CHECKS = 5
local SECONDS_FOR_A_GOODBYE = 1

-- The secret is the password until the login server has given a session key for it.
local account, secret, admitted, watch

local function stopWatching()
  Routine.Stop(watch)
end

function Session.EnterSection(section)
  Notifications.Send("GameMain", "ChangeGameState", section)
end

--- Ends the session without a word to the server. The section changes first: a link closed in play would be dialled again.
function Session.Drop(section)
  stopWatching()
  secret, admitted = nil, false
  Session.EnterSection(section or GameStateSection.LoginMenuSection)
  Network.Close()
end

function Session.Fail(problem)
  Session.Drop()
  Session.Failed:Raise(problem)
end

-- The section comes first: in the others, a frame without a link counts as a lost one.
local function dial(section, serverType, host, port)
  Session.EnterSection(section)
  Network.Connect(serverType, host, port)
end

local function admit()
  stopWatching()
  admitted = true
  Session.Admitted:Raise()
end

local function queue()
  Session.EnterSection(GameStateSection.QueueSection)
  watch = Routine.Start(function()
    while true do
      Routine.WaitUnscaled(SECONDS_BETWEEN_QUEUE_CHECKS)
      Network.Send "C2S_LoginWaitQueue"
    end
  end)
end

local function onLoginAnswer(answer)
  local host, port, key = unpack(answer.error and answer.error.errParams or {})
  if Problems.Of(answer) or not (key and tonumber(port)) then
    return Session.Fail(Problems.Of(answer) or "problem.ServerFault")
  end
  secret = key
  dial(GameStateSection.GatewaySection, GATEWAY, host, tonumber(port))
end

local function onGatewayAnswer(answer)
  local problem = Problems.Of(answer)
  if admitted then
    -- A reconnect: the server goes on by itself, unless it has forgotten us.
    return problem and Session.Drop(GameStateSection.KickedOutLogoutSection)
  elseif problem then
    Session.Fail(problem)
  elseif answer.needQueue then
    queue()
  else
    admit()
  end
end

local function onWelcome(welcome)
  if secret then
    local answered = welcome.serverType == LOGIN_SERVER and onLoginAnswer or onGatewayAnswer
    Network.Ask("ConnectGateway", { account = account, sessionKey = secret }, answered)
  end
end

local function onQueueNews(news)
  if Problems.Of(news) then
    Session.Fail(Problems.Of(news))
  elseif not admitted then
    Session.Queued:Raise(news.queuePosition)
  end
end

local function onLogout(notice)
  local problem = Problems.Of(notice)
  if problem then
    -- In the terminal, too: who plays alone is the one to mend it.
    Util.LogWarning(Texts.Get(problem))
    Session.Drop(GameStateSection.NormalLogoutSection)
    return Session.Lost:Raise(problem)
  end
  local replaced = notice.logoutReason == LogoutReason.LoggedInElsewhere
  Session.Drop(replaced and GameStateSection.ReplacedLogoutSection or GameStateSection.KickedOutLogoutSection)
end

local function onLinkReportedDead()
  if admitted then
    Session.Drop(GameStateSection.NormalLogoutSection)
    Session.Lost:Raise()
  else
    Session.Fail "problem.ServerDown"
  end
end

local function onSilence()
  local state = ManagerUtil.GameStateManager:getCurState()
  if state == GameState.PlayGameState or state == GameState.ReconnectState then
    Session.Unanswered:Raise(state == GameState.ReconnectState)
  else
    onLinkReportedDead()
  end
end

function Session.Start()
  Network.Listen("S2C_WelcomeConnect", onWelcome)
  Network.Listen("S2C_NotifyEnterQueue", onQueueNews)
  Network.Listen("S2C_LoginWaitQueue", onQueueNews)
  Network.Listen("S2C_NotifyLeaveQueue", admit)
  Network.Listen("S2C_UserLogout", onLogout)
  Notifications.Listen("Login", "ConnectServerFailed", onLinkReportedDead)
  Network.Silent:Listen(onSilence)
end

function Session.IsAdmitted()
  return admitted
end

function Session.Account()
  return account
end

function Session.LogIn(server, name, password)
  account, secret, admitted = name, password, false
  dial(GameStateSection.LoginSection, LOGIN_SERVER, server.host, server.port)
end

--- Says goodbye, and waits a moment at most for the server to say so too.
function Session.LogOut(done)
  local function finish()
    Session.Drop(GameStateSection.NormalLogoutSection)
    done()
  end
  if not admitted then
    return finish()
  end
  Session.EnterSection(GameStateSection.NormalLogoutSection)
  Network.Ask("UserLogout", {}, finish)
  stopWatching()
  watch = Routine.Start(function()
    Routine.WaitUnscaled(SECONDS_FOR_A_GOODBYE)
    finish()
  end)
end

return Session
