using Morvane;

return Options.Read(args) is { } options ? new Game(options).Run() : 2;
