using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Shell;
using SkiaSharp;

namespace Pawnhollow.Benchmarks;

/// <summary>What the islands of all games cost, while every second another one comes into the middle.</summary>
public static class LaunchpadBenchmarks
{
    [Measured("A frame of the launchpad on the processor", 8)]
    public static double OnProcessor() => Frame(null);

    [Measured("A frame of the launchpad in winter on the processor", 8)]
    public static double InWinter()
    {
        using var cloud = new Cloud();
        return Frame(cloud.Services.Addresses);
    }

    private static double Frame(ServiceAddresses? winter)
    {
        using var game = new BenchmarkGame(game => game.Services.Bind(winter ?? new ServiceAddresses()), AllContent.Install,
            game => game.Services.Bind(new SharedLoginSettings(game.Settings.DataFolder)), Family.Install);
        using var screen = new MemoryScreen(new SKSizeI(1280, 720));
        game.Game.Display.Surface = screen;
        if (winter is not null)
        {
            Task? season = null;
            game.Game.InMainThread(() => season = game.Game.Services.Get<RemoteContent>().Load());
            while (!season!.IsCompleted) game.Game.Step(1.0 / 60);
        }
        game.Load(nameof(Launchpad));
        var reel = game.Game.Scenes.All<LaunchpadAppReel>().Single();
        game.Game.InMainThread(() => _ = reel.Run(async () =>
        {
            while (true)
            {
                await RealSeconds(1);
                reel.Right();
            }
        }));
        var time = game.FrameTime();
        if (winter is not null && game.Game.Services.Get<LaunchpadLook>().Animation is null) throw new InvalidOperationException("It is no winter.");
        game.Game.Display.Surface = null;
        return time;
    }
}
