global using Client.Resources;
global using StaticData;
