--- The host calls this once, before it runs Logic/Game and Logic/Net/Network.
function Main()
end
