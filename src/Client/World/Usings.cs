global using Client.World;
