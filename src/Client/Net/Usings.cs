global using Client.Net;
global using SimpleNetwork;
