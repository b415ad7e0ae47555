using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Combinations of creatures that no shipped board has, but a designer may use later. An undone move must restore everything.
/// </summary>
public sealed class CreatureCombinationTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>
    /// The sledge carries the king into the light. After the undo it is back at its start, or the king could never get across.
    /// </summary>
    [Fact]
    public void Undo_returns_sledge_to_its_start()
    {
        var king = Play("Ks...._|~~~~~~_|~~~~~~L", "k");
        var sledge = king.GameObject.Scene.Find<Sledge>()!;
        Move(new Cell(1, 2));
        Assert.Equal((new Cell(0, 2), false, new Cell(1, 2)), (king.Cell, sledge.IsAtEnd, sledge.BoardPiece!.Cell));
        game.Wait(1);
        Assert.Equal(new Cell(1, 2).Centre, sledge.GameObject.WorldPosition);
    }

    /// <summary>
    /// A rook captures the piece in front of the sleepwalker, who takes that piece's place, and ends in the light. The undo restores all
    /// three.
    /// </summary>
    [Fact]
    public void Undo_returns_sleepwalker_and_captured_piece()
    {
        var rook = Play("K.p..|~~.~~|~~S.L", "r");
        var (sleeper, walker) = (At(new Cell(2, 2)), At(new Cell(2, 0)));
        Move(new Cell(2, 2));
        Assert.Equal("0,2 2,2 2,0", $"{rook.Cell} {sleeper.Cell} {walker.Cell}");
        Assert.True(sleeper.IsAwake);
    }

    [Fact]
    public void Captured_mouse_disappears_without_cell_to_flee_to()
    {
        Play("Km.", "k");
        var mouse = At(new Cell(1, 0));
        Move(new Cell(1, 0));
        Assert.False(mouse.IsAwake);
        game.Wait(1);
    }

    /// <summary>
    /// The price bubble appears two cells before the door, where the king stands in the light. It must close when the move is undone.
    /// </summary>
    [Fact]
    public void Undo_hides_price_bubble_of_door()
    {
        var king = Play("~L~~~~|~.~~~~|~.~~~~|~.~~~~|K..$.D", "k");
        var bubble = Assert.Single(king.GameObject.Scene.Find<BoardTradingSpotSystem>()!.Bubbles.Values);
        game.RunOnMainThread(() => king.GameObject.Scene.Find<Board>()!.Touch(new Cell(1, 0).Centre));
        game.Until(() => bubble.IsActive);
        game.Until(() => king.Cell == new Cell(0, 0) && king.GameObject.Scene.Find<Board>()!.Ruler!.PlayerTurn);
        game.Wait(1);
        Assert.False(bubble.IsActive);
    }

    /// <summary>A rook passes a bell and ends in the light. The undo closes the bridge again; only a move that counts opens it.</summary>
    [Fact]
    public void Undo_resets_bell_and_closes_drawbridge()
    {
        var rook = Play("K.b_v|~~~_~|~~~L~", "r");
        var (bell, bridge) = (rook.GameObject.Scene.Find<Bell>()!, rook.GameObject.Scene.Find<Drawbridge>()!);
        Move(new Cell(3, 2));
        Assert.Equal((new Cell(0, 2), false, true), (rook.Cell, bell.HasRung, bridge.IsClosed));
        Move(new Cell(2, 2));
        Assert.Equal((new Cell(2, 2), true, false), (rook.Cell, bell.HasRung, bridge.IsClosed));
    }

    /// <summary>The paths of all moving creatures cross on one small board.</summary>
    [Fact]
    public void Moving_creatures_never_share_cell()
    {
        Cell[] round = [new(2, 1), new(3, 1), new(4, 1), new(5, 1), new(5, 2), new(5, 3), new(4, 3), new(3, 3), new(2, 3), new(2, 2)];
        ObjectDefinition Round(ObjectDefinition definition) => definition with { Waypoints = round };
        var legend = new BoardLegend().Ground('.', "castle/stone").Object('K', "Leader").Object('S', "castle/sleepwalker")
            .Object('c', "beach/crab", Round).Object('m', "castle/mouse", Round).Object('P', "snow/penguin", Round)
            .Object('n', "meadow/breakfast", definition => definition with { Waypoints = [new(4, 2), new(6, 3), new(4, 4), new(2, 3)] })
            .Object('G', "castle/guard", definition => definition with { Waypoints = [new(7, 2)] }).Object('L', "beach/lighthouse")
            .Object('s', "snow/sledge", definition => definition with { Waypoints = [new(3, 2)] })
            .Object('w', "castle/wanderer", definition => definition.With("piece", "r"))
                .Object('h', "castle/wanderer", definition => definition.With("hunts", "true"));
        var drawing = "w...n..L\n..P..c..\nG......s\n..m..P..\nK.....hS";
        LongTests.PlayAll(LongTests.IsWanted ? 200 : 4, seed =>
        {
            var random = new Random(seed);
            using var game = new TestGame(AllContent.Install);
            var scene = game.Load(new BoardScene(legend.Read("Board", drawing) with { Rules = "World" }) { HasHud = true });
            var (board, king) = (scene.Find<Board>()!, scene.Find<BoardPiecePlayer>()!.BoardPiece);
            for (var move = 0; move < 40; move++)
            {
                game.Until(() => board is { Controller.Moves.Count: 0, Ruler.PlayerTurn: true }, 30, $"seed {seed}, the turn after move {move}");
                var shared = board.GetPieces().Where(piece => piece.Type != BoardPieceType.Interactive).GroupBy(piece => piece.Cell)
                    .FirstOrDefault(square => square.Count() > 1);
                Assert.True(shared is null, $"Seed {seed}, move {move}: {string.Join(" and ", shared?.Select(piece => piece.GameObject.Name) ?? [])}");
                Assert.True(king is { IsAwake: true, IsTrapped: false } && king.GameObject.Scale == System.Numerics.Vector2.One, $"Seed {seed}, move {move}");
                game.RunOnMainThread(() => board.Controller!.Switcher.SwitchPiece("kkqrbn"[random.Next(6)].ToString()));
                var ways = king.ComputeMoves(board);
                if (ways.Count > 0) game.RunOnMainThread(() => board.Touch(ways[random.Next(ways.Count)].Centre));
                game.Step(3);
            }
            game.ExpectNoFailures();
        });
    }

    private BoardPiece Play(string drawing, string kind)
    {
        var end = new Cell(drawing.Split('|')[0].Length - 1, drawing.Count(letter => letter == '|'));
        var legend = new BoardLegend().Ground('.', "snow/snow").Ground('_', "snow/snow").Ground('~', "snow/water", walkable: false)
            .Object('K', "Leader").Object('L', "beach/lighthouse").Object('p', "castle/sleeper").Object('S', "castle/sleepwalker")
            .Object('$', "beach/price-2").Object('D', "beach/door", definition => definition.With("price", "2 coins"))
            .Object('b', "castle/bell").Object('v', "castle/drawbridge")
            .Object('s', "snow/sledge", definition => definition with { Waypoints = [end] })
            .Object('m', "castle/mouse", definition => definition with { Waypoints = [new(2, 0), new(1, 0)] });
        var definition = legend.Read("Board", drawing.Replace('|', '\n')) with { Rules = "World" };
        var board = game.Load(new BoardScene(definition) { HasHud = true }).Find<Board>()!;
        game.Wait(0.5);
        game.RunOnMainThread(() => board.Controller!.Switcher.SwitchPiece(kind));
        return board.GameObject.Scene.Find<BoardPiecePlayer>()!.BoardPiece;
    }

    private BoardPiece At(Cell cell) => game.Game.Scenes.Active!.Find<Board>()!.GetPiece(cell)!;

    private void Move(Cell to)
    {
        var board = game.Game.Scenes.Active!.Find<Board>()!;
        game.RunOnMainThread(() => board.Touch(to.Centre));
        game.Step(3);
        game.Until(() => board.Controller!.Moves.Count == 0 && board.Ruler!.PlayerTurn, 20);
    }
}
