using Pawnhollow.Desktop;
using Pawnhollow.Engine;
using SkiaSharp;

var options = StartOptions.Read(args);
using var window = new Window("Pawnhollow", new SKSizeI(1280, 720), options.OnProcessor);
// Something is there at once; the pictures are loaded behind it.
window.Fill(new SKColor(0xf9, 0xdf, 0xae));
using var game = new Game(new GameSettings { DataFolder = options.DataFolder, Arguments = options.Others });
new GameLoop(window, game).Run();
