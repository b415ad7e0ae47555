using Pawnhollow.Content;

namespace Pawnhollow.Tests;

public sealed class FirstTapTests
{
    /// <summary>The first tap of a child may be on a coin, on the octopus or on the open sea.</summary>
    [Theory]
    [InlineData(482, 390, 1, 0)]
    [InlineData(680, 390, 1, 0)]
    [InlineData(400, 120, 0, 1)]
    [InlineData(1000, 640, 1, -1)]
    public void King_moves_towards_first_tap_anywhere_on_screen(float x, float y, int right, int up)
    {
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load("BeachChapter");
        game.Wait(1);
        var king = scene.Find<BoardPiecePlayer>()!.BoardPiece;
        var start = king.Cell;
        game.Tap(new System.Numerics.Vector2(x, y));
        game.Wait(1.5);
        Assert.Equal(new Cell(right, up), king.Cell - start);
        game.ExpectNoFailures();
    }

    /// <summary>An empty slot or counter briefly shows what belongs there, then is empty again.</summary>
    [Theory]
    [InlineData("coin counter", "effects/locked")]
    [InlineData("crown counter", "effects/locked")]
    [InlineData("r", "effects/hum-rook")]
    public void Empty_counter_or_slot_responds_to_tap(string name, string sound)
    {
        using var game = new TestGame(AllContent.Install);
        game.Load("BeachChapter");
        game.Wait(1);
        var things = CountThings();
        game.Tap(name);
        game.Wait(0.3);
        game.SavePicture("empty-" + name);
        Assert.Contains(sound, game.PlayedSoundNames);
        Assert.NotEqual(things, CountThings());
        game.Wait(2);
        Assert.Equal(things, CountThings());
        game.ExpectNoFailures();

        int CountThings() => game.Game.Scenes.Active!.Services.Get<GameHud>().Canvas.GameObject.AllBelow<Element>(includeInactive: true).Count();
    }
}
