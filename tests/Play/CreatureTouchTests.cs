using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Each creature that stands about answers a tap, and then the board comes to rest again.</summary>
public sealed class CreatureTouchTests
{
    /// <param name="chapter">The chapter.</param>
    /// <param name="creatures">Where the player's piece stands, and the drawing of a creature that is visible from there.</param>
    [Theory]
    [InlineData(nameof(BeachChapter),
        "8,16 pieces/king", "8,16 beach/octopus", "23,16 beach/crab", "26,10 beach/urchin", "9,9 beach/jellyfish", "2,4 beach/lighthouse")]
    [InlineData(nameof(MeadowChapter),
        "1,21 people/rabbit", "1,21 pieces/knight", "11,21 meadow/bee", "22,21 meadow/mole", "12,14 pieces/rook", "9,7 meadow/snail", "24,4 people/villain")]
    [InlineData(nameof(SnowChapter),
        "11,4 snow/penguin", "31,7 snow/seal", "13,14 snow/snowman", "4,17 pieces/bishop", "14,21 pieces/pawn", "21,21 people/villain")]
    [InlineData(nameof(CastleChapter), "4,25 castle/things/swan", "4,25 people/villain", "9,13 castle/guard", "14,3 castle/mouse", "25,14 pieces/queen")]
    public void Touched_creature_reacts_once_and_stays_where_it_is(string chapter, params string[] creatures)
    {
        var book = ChapterTestData.All[chapter];
        using var child = book.Open();
        var game = child.Game;
        foreach (var creature in creatures)
        {
            var (place, drawing) = (creature.Split(' ')[0], creature.Split(' ')[1]);
            child.PlacePieceAt(place);
            // Moles come out depending on where the last move has ended.
            game.RunOnMainThread(() => child.Scene.Find<BoardPiecePlayer>()!.ValidatedPosition = child.PlayerPiece.Cell.Centre);
            game.Wait(3);
            child.CloseCelebration();
            // The player's piece must not move towards the touch, because then the creatures take their turns.
            game.RunOnMainThread(() => child.Scene.Find<BoardController>()!.Enabled = false);
            var (puppet, animator) = Find(child, drawing) ?? throw new InvalidOperationException($"From {place} no {drawing} is visible.");
            var quiet = animator.State;
            var (start, cell) = (puppet.GameObject.WorldPosition, puppet.GameObject.FindAbove<BoardPiece>()?.Cell);
            var heard = game.PlayedSoundNames.Count();
            game.TapWorld(Middle(puppet));
            var reaction = animator.State;
            Assert.True(reaction != quiet, $"{drawing} does not react.");
            game.Wait(0.5);
            Assert.True(game.PlayedSoundNames.Skip(heard).Any(), $"{drawing} is silent.");
            // A second tap does not start the reaction again.
            game.TapWorld(Middle(puppet));
            game.Until(() => animator.State == quiet, 3.5, $"the end of \"{reaction}\" of {drawing}");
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

    /// <summary>The drawing of the hidden mole below is as large as if it stood there.</summary>
    [Fact]
    public void Touch_on_paws_of_mole_above_hidden_one_counts()
    {
        using var child = ChapterTestData.Meadow.Open();
        child.PlacePieceAt("21,21");
        child.Game.RunOnMainThread(() => child.Scene.Find<BoardPiecePlayer>()!.ValidatedPosition = child.PlayerPiece.Cell.Centre);
        child.Game.Wait(2);
        var moles = child.Scene.All<Puppet>().Where(puppet => puppet is { Drawing: "meadow/mole", Opacity: > 0 })
            .ToLookup(puppet => puppet.GameObject.FindAbove<BoardPiece>()!.Cell, puppet => puppet.GameObject.FindAbove<Animator>()!);
        var (cell, mole) = moles.Where(mole => mole.First().State == "Idle" && moles[mole.Key - new Cell(0, 1)].FirstOrDefault()?.State == "Hidden")
            .Select(mole => (mole.Key, mole.First())).First();
        child.Game.TapWorld(cell.Centre - new Vector2(0, 0.25f));
        Assert.Equal("giggle", mole.State);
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

    [Fact]
    public void Touched_piece_in_battle_does_not_react()
    {
        using var child = ChapterTestData.Beach.Open();
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        // Begin with the opponent: without a selected piece, nothing is captured.
        var pieces = child.Battle!.GetSide(player: false).Concat(child.Battle.GetSide(player: true)).ToArray();
        var animators = pieces.SelectMany(piece => piece.GameObject.AllBelow<Animator>()).ToArray();
        Assert.True(animators.Length >= pieces.Length - 1);
        foreach (var piece in pieces)
        {
            child.Game.TapWorld(piece.Cell.Centre);
            Assert.DoesNotContain("giggle", animators.Select(animator => animator.State));
        }
        child.Game.ExpectNoFailures();
    }

    private static Vector2 Middle(Puppet puppet) => new(puppet.WorldBounds.MidX, puppet.WorldBounds.MidY);

    /// <summary>Returns a creature that the player can see and tap, with its animator.</summary>
    private static (Puppet Puppet, Animator Animator)? Find(ChapterDriver child, string drawing)
    {
        var camera = child.Game.Game.Display.Camera!;
        foreach (var puppet in child.Scene.All<Puppet>())
        {
            if (puppet.Drawing == drawing && puppet.Opacity > 0 && puppet.GameObject.FindAbove<Canvas>() is null
                && puppet.GameObject.FindAbove<Animator>() is { State: "Idle" or "Sulk" } animator
                && camera.ToScreen(Middle(puppet)) is { X: > 100 and < 1180, Y: > 100 and < 600 }) return (puppet, animator);
        }
        return null;
    }
}
