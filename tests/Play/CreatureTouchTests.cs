using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Each creature that stands about answers a tap, and then the board comes to rest again.</summary>
public sealed class CreatureTouchTests
{
    /// <param name="chapter">The chapter.</param>
    /// <param name="creatures">The number of a board, and the drawing of a creature that is visible there.</param>
    [Theory]
    [InlineData(nameof(BeachChapter), "1 pieces/king", "1 beach/octopus", "3 beach/crab", "4 beach/urchin", "6 beach/jellyfish", "7 beach/lighthouse")]
    [InlineData(nameof(MeadowChapter), "1 people/rabbit", "1 pieces/knight", "2 meadow/bee", "6 pieces/rook", "7 meadow/snail", "7 meadow/mole", "9 people/villain")]
    [InlineData(nameof(SnowChapter), "2 snow/penguin", "4 snow/seal", "6 snow/snowman", "7 pieces/bishop", "8 pieces/pawn", "9 people/villain")]
    [InlineData(nameof(CastleChapter), "1 castle/things/swan", "1 people/villain", "3 castle/guard", "5 castle/mouse", "8 pieces/queen")]
    public void Touched_creature_reacts_once_and_stays_where_it_is(string chapter, params string[] creatures)
    {
        var book = ChapterTestData.All[chapter];
        using var child = book.Open();
        var game = child.Game;
        foreach (var creature in creatures)
        {
            var (board, drawing) = (int.Parse(creature.Split(' ')[0]), creature.Split(' ')[1]);
            child.PlacePieceAt(book.BoardStarts.Split(' ')[board - 1]);
            game.Wait(3);
            child.CloseCelebration();
            // The player's piece must not move towards the touch, because then the creatures take their turns.
            game.RunOnMainThread(() => child.Scene.Find<BoardController>()!.Enabled = false);
            var (puppet, animator) = Find(child, drawing) ?? throw new InvalidOperationException($"On board {board} there is no {drawing}.");
            var (start, cell) = (puppet.GameObject.WorldPosition, puppet.GameObject.FindAbove<BoardPiece>()?.Cell);
            var heard = game.PlayedSoundNames.Count();
            game.TapWorld(Middle(puppet));
            var reaction = animator.State;
            Assert.True(reaction != "Idle", $"{drawing} does not react.");
            game.Wait(0.5);
            Assert.True(game.PlayedSoundNames.Skip(heard).Any(), $"{drawing} is silent.");
            // A second tap does not start the reaction again.
            game.TapWorld(Middle(puppet));
            game.Until(() => animator.State == "Idle", 3.5, $"the end of \"{reaction}\" of {drawing}");
            Assert.InRange(Vector2.Distance(start, puppet.GameObject.WorldPosition), 0, 0.5f);
            Assert.Equal(cell, puppet.GameObject.FindAbove<BoardPiece>()?.Cell);
            game.RunOnMainThread(() => child.Scene.Find<BoardController>()!.Enabled = true);
        }
        using var screen = new MemoryScreen(game.Game) { KeepsPixels = true };
        game.Game.Display.Surface = screen;
        game.Until(() => game.Game.Display.IsIdle, what: "the idle frame rate");
        game.Game.Display.Surface = null;
        game.ExpectNoFailures();
    }

    [Fact]
    public void Touched_swimmer_dives_and_comes_up_again()
    {
        using var child = ChapterTestData.Beach.Open();
        var game = child.Game;
        child.PlacePieceAt("16,17");
        var swimmer = Swimmer.Make(default, child.Scene.All<Sleeper>().First(sleeper => sleeper.Water.Count > 0).Water, isWet: true);
        game.RunOnMainThread(() => child.Scene.Add(swimmer));
        var animator = swimmer.Child("Pawn")!.Get<Animator>();
        game.Wait(5);
        Assert.Equal("Idle", animator.State);
        var size = swimmer.Scale;
        game.TapWorld(swimmer.WorldPosition + new Vector2(0, 0.4f));
        game.Wait(0.4);
        Assert.Equal(0, swimmer.Scale.Y);
        game.Until(() => swimmer.Scale == size && animator.State == "Idle", 5);
        game.ExpectNoFailures();
    }

    private static Vector2 Middle(Puppet puppet) => new(puppet.WorldBounds.MidX, puppet.WorldBounds.MidY);

    /// <summary>Returns a creature that the player can see and tap, with its animator.</summary>
    private static (Puppet Puppet, Animator Animator)? Find(ChapterDriver child, string drawing)
    {
        var camera = child.Game.Game.Display.Camera!;
        foreach (var puppet in child.Scene.All<Puppet>())
        {
            if (puppet.Drawing == drawing && puppet.Opacity > 0 && puppet.GameObject.FindAbove<Canvas>() is null
                && puppet.GameObject.FindAbove<Animator>() is { State: "Idle" } animator
                && camera.ToScreen(Middle(puppet)) is { X: > 100 and < 1180, Y: > 100 and < 600 }) return (puppet, animator);
        }
        return null;
    }
}
