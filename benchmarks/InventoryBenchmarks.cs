using System.Diagnostics;
using Pawnhollow.Content;
using Pawnhollow.Galleries;

namespace Pawnhollow.Benchmarks;

/// <summary>Response times of the inventory with many items.</summary>
public static class InventoryBenchmarks
{
    private const int ItemCount = 300;

    /// <summary>Measures the first opening after the start, which also has to create the controls and load the pictures.</summary>
    [Measured("First frame of the bag with 300 things, after the tap", 100)]
    public static double Opening() => Measure(tap => tap("bag"));

    [Measured("First frame of its page with 300 things, after the tap", 100)]
    public static double Turning() => Measure(tap =>
    {
        tap("bag");
        return tap(ItemDefinitions.Collectables);
    });

    private static double Measure(Func<Func<string, double>, double> play)
    {
        using var game = new BenchmarkGame(AllContent.Install, AllGalleries.Install, Fill);
        using var screen = new MemoryScreen(game.Game.Display.Size);
        game.Game.Display.Surface = screen;
        game.Game.InMainThread(() => _ = game.Game.Scenes.Load(nameof(FirstTrades)));
        // The pictures are read on other threads first.
        while (game.Game.Input.Find("bag") is null) game.Game.Step(1.0 / 60);
        for (var i = 0; i < 90; i++) game.Game.Step(1.0 / 60);
        var time = play(Tap);
        game.Game.Display.Surface = null;
        return time;

        // Measures from the release of the tap to the end of the frame that shows the result.
        double Tap(string name)
        {
            var place = game.Game.Input.Find(name)!.Value;
            game.Game.Input.Press(place);
            for (var i = 0; i < 6; i++) game.Game.Step(1.0 / 60);
            var start = Stopwatch.GetTimestamp();
            game.Game.Input.Release(place);
            game.Game.Step(1.0 / 60);
            var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            for (var i = 0; i < 30; i++) game.Game.Step(1.0 / 60);
            return time;
        }
    }

    private static void Fill(Game game)
    {
        var inventory = game.Content.Get<Inventory>("Beginning").Copy();
        var kind = game.Content.Get<ItemType>(ItemDefinitions.Collectables);
        var pictures = game.Content.All<Item>().Where(item => item.ItemType == kind).Select(item => item.Body).ToArray();
        inventory.RemoveLayer(kind);
        var layer = new InventoryLayer("Collectables", kind, new Slot(5, ItemCount / 5));
        inventory.AddLayer(layer);
        for (var i = 0; i < ItemCount; i++) layer.AddItem(new Item($"thing-{i}", kind) { Body = pictures[i % pictures.Length] }, 2);
        game.Services.Bind(new InventorySystemSettings(inventory));
        game.Services.Bind<InventorySystem>();
    }
}
