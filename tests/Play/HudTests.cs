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
}
