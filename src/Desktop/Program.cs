using Pawnhollow.Content;
using Pawnhollow.Desktop;
using Pawnhollow.Engine;
using SkiaSharp;

var ground = new SKColor(0xf9, 0xdf, 0xae);
var options = StartOptions.Read(args);
using var window = new Window("Pawnhollow", new SKSizeI(1280, 720), options.OnProcessor);
// Something is there at once; the pictures are loaded behind it.
window.Fill(ground);
if (options.OnlyFirstFrame) return StartTime.Print();

using var game = new Game(new GameSettings { DataFolder = options.DataFolder, Arguments = options.Others, Parts = [ShowFailures, Begin] });
new GameLoop(window, game).Run();
return 0;

static void ShowFailures(Game game) => game.Log.Written += line =>
{
    if (line.IsFailure) Console.Error.WriteLine(line.Message);
};

void Begin(Game game)
{
    game.Display.Background = ground;
    _ = game.Scenes.Load(Yard.Name, new Yard());
}
