Network = {}

function Network.Start()
end

function Network.Unload()
end

function Network.HandleMessage()
end
