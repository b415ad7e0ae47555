using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Creatures that meet on no board that ships, as a designer may put them tomorrow. A move that leads back leaves everything as it was.
/// </summary>
public sealed class StrangeNeighboursTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>The sledge carries the king into the light. He finds it again where it stood, or he would never get across.</summary>
    [Fact]
    public void WhoIsSentBackFromTheEndOfARunFindsTheSledgeAgain()
    {
        var king = Play("Ks...._|~~~~~~_|~~~~~~L", "k");
        var sledge = king.Thing.Scene.Find<Sledge>()!;
        Move(new Cell(1, 2));
        Assert.Equal((new Cell(0, 2), false, new Cell(1, 2)), (king.Cell, sledge.IsAtEnd, sledge.BoardPiece!.Cell));
        game.Wait(1);
        Assert.Equal(new Cell(1, 2).Centre, sledge.Thing.WorldPosition);
    }

    /// <summary>A rook takes the sleeper in front of the sleepwalker, changes places with him, and stands in the light.</summary>
    [Fact]
    public void TheSleepwalkerGoesHomeWhenTheOneInWhosePlaceHeStandsComesBack()
    {
        var rook = Play("K.p..|~~.~~|~~S.L", "r");
        var (sleeper, walker) = (At(new Cell(2, 2)), At(new Cell(2, 0)));
        Move(new Cell(2, 2));
        Assert.Equal("0,2 2,2 2,0", $"{rook.Cell} {sleeper.Cell} {walker.Cell}");
        Assert.True(sleeper.IsAwake);
    }

    /// <summary>No place beside the board waits for her.</summary>
    [Fact]
    public void AMouseSlipsAwayWhereverSheIsCaught()
    {
        Play("Km.", "k");
        var mouse = At(new Cell(1, 0));
        Move(new Cell(1, 0));
        Assert.False(mouse.IsAwake);
        game.Wait(1);
    }

    private BoardPiece Play(string drawing, string kind)
    {
        var end = new Cell(drawing.Split('|')[0].Length - 1, drawing.Count(letter => letter == '|'));
        var legend = new BoardLegend().Ground('.', "snow/snow").Ground('_', "snow/snow").Ground('~', "snow/water", walkable: false)
            .Thing('K', "Leader").Thing('L', "beach/lighthouse").Thing('p', "castle/sleeper").Thing('S', "castle/sleepwalker")
            .Thing('s', "snow/sledge", plan => plan with { Waypoints = [end] })
            .Thing('m', "castle/mouse", plan => plan with { Waypoints = [new(2, 0), new(1, 0)] });
        var plan = legend.Read("Board", drawing.Replace('|', '\n')) with { Rules = "World" };
        var board = game.Load(new BoardScene(plan) { HasBelongings = true }).Find<Board>()!;
        game.Wait(0.5);
        game.Do(() => board.Controller!.Switcher.SwitchPiece(kind));
        return board.Thing.Scene.Find<BoardPiecePlayer>()!.BoardPiece;
    }

    private BoardPiece At(Cell cell) => game.Game.Scenes.Active!.Find<Board>()!.GetPiece(cell)!;

    private void Move(Cell to)
    {
        var board = game.Game.Scenes.Active!.Find<Board>()!;
        game.Do(() => board.Touch(to.Centre));
        game.Step(3);
        game.Until(() => board.Controller!.Moves.Count == 0 && board.Ruler!.PlayerTurn, 20);
    }
}
