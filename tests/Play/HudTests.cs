using Pawnhollow.Content;
using SkiaSharp;

namespace Pawnhollow.Tests;

public sealed class HudTests
{
    private static readonly string[] Controls =
        ["Play/coin counter", "Play/crown counter", "Play/Pieces", "Play/Inventory", "Play/map", "Play/help", "Rest/menu"];

    [Fact]
    public void Hud_shows_only_controls_that_each_situation_needs()
    {
        using var child = new SnowPlayer();
        var game = child.Game;
        Check(Controls);
        game.Tap("map");
        Check();
        game.Press(Key.Escape);
        Check(Controls);
        child.PlacePieceAt("22,4");
        child.Tap("23,4");
        game.Until(() => child.IsSheetOpen, what: "the shop");
        Check("Play/coin counter", "Play/Inventory");
        game.Tap("bag");
        Check();
        game.Press(Key.Escape);
        Check("Play/coin counter", "Play/Inventory");
        game.Press(Key.Escape);
        Check(Controls);
        child.PlacePieceAt("14,21");
        child.EnterBattle("15,21");
        Check("Rest/menu");
        child.GiveUpBattle();
        Check(Controls);
        // The landscape is not visible from inside the igloo, so the map would not help there.
        child.PlacePieceAt("10,14");
        child.UsePassage("9,14", "47,6");
        Check([.. Controls.Except(["Play/map", "Play/help"])]);
        game.ExpectNoFailures();

        void Check(params string[] expected)
        {
            game.Wait(1);
            Assert.Equal(expected, Controls.Where(control => game.Game.Input.Find(control) is not null));
        }
    }

    /// <summary>Many schools have 5:4 monitors. There, the coins of a rich pupil push the crowns far to the right.</summary>
    [Theory]
    [InlineData(1280, 1024)]
    [InlineData(1280, 720)]
    [InlineData(720, 1280)]
    public void Counters_and_buttons_of_pupil_do_not_overlap(int width, int height)
    {
        using var game = new TestGame(game => game.Services.Bind<IAppContextServiceLayer>().From(new School()), AllContent.Install);
        game.Game.Display.Resize(width, height);
        var scene = game.Load(nameof(BeachChapter));
        game.RunOnMainThread(() => scene.Services.Get<InventorySystem>().Inventory.AddItem(game.Game.Content.Get<Item>("coin"), 40));
        game.Wait(1);
        var boxes = new[] { "coin counter", "crown counter", "help", "map", "menu", "who plays menu face" }.Select(name => Find(name)).ToArray();
        Assert.DoesNotContain(boxes, one => boxes.Any(other => other != one && other.IntersectsWith(one)));

        SKRect Find(string name)
        {
            var element = scene.All<Element>().Single(element => element.GameObject.Name == name);
            var centre = element.ScreenPosition / game.Game.Display.CanvasScale;
            return SKRect.Create(centre.X - element.Width / 2, centre.Y - element.Height / 2, element.Width, element.Height);
        }
    }

    /// <summary>Like the school product, has a menu for the active profile.</summary>
    private sealed class School : IAppContextServiceLayer
    {
        public bool ShowProfileSessionMenu => true;

        public bool UsesExternalProfile => true;

        public bool IsRequestRateAppEnabled => false;

        public void GoToParentArea()
        {
        }

        public Task<bool> RequestRateApp() => Task.FromResult(false);
    }
}
