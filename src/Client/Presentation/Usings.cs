global using Client.Presentation;
