using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>How pieces walk, capture and look around.</summary>
public sealed class PieceAnimatorTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Lists the side to which a piece turns ("l" or "r") for each direction, clockwise from the upper left. `still` is the side without a
    /// direction.
    /// </summary>
    [Theory]
    [InlineData("k", "llrrrrlll", 'r')]
    [InlineData("p", "llrrrrlll", 'r')]
    [InlineData("r", "llrrrrrrl", 'r')]
    [InlineData("n", "lllrrrlll", 'l')]
    public void LookAt_turns_piece_by_its_kind_and_direction(string kind, string clockwiseFromUpperLeft, char still)
    {
        var piece = Load(kind)[0];
        (int X, int Y)[] ways = [(-1, 1), (-1, 2), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0)];
        Assert.Equal(clockwiseFromUpperLeft, string.Concat(ways.Select(way => Look(new Vector2(way.X, way.Y)))));
        Assert.Equal(still, Look(default));

        char Look(Vector2 way)
        {
            game.RunOnMainThread(() => piece.Animator!.LookAt(piece.GameObject.WorldPosition + way));
            return piece.GameObject.FindBelow<Puppet>()!.LooksLeft == true ? 'l' : 'r';
        }
    }

    [Theory]
    [InlineData("k", 1)]
    [InlineData("p", 1)]
    [InlineData("n", 2)]
    [InlineData("q", 7)]
    [InlineData("r", 7)]
    [InlineData("b", 7)]
    public void Move_animation_ends_on_cell_and_can_run_twice_as_fast(string kind, int squares)
    {
        var piece = Load(kind + "........")[0];
        var (from, to) = (piece.Cell.Centre, new Cell(squares, 0).Centre);
        var slow = Time(() => piece.Animator!.Move(from, to));
        Assert.Equal(to, piece.GameObject.WorldPosition);
        Assert.InRange(slow, 0.2, 2);
        game.Wait(1);
        Assert.InRange(Time(() => piece.Animator!.Move(to, from, 2)), slow * 0.4, slow * 0.6);
        Assert.Equal(from, piece.GameObject.WorldPosition);
        game.ExpectNoFailures();
    }

    /// <summary>The attacker stops on the last cell before its target, and is drawn in front of all pieces until it has settled.</summary>
    [Theory]
    [InlineData("r..p", 0)]
    [InlineData("q..h", 1)]
    public void Captured_piece_folds_flat_unless_it_is_rabbit(string board, float left)
    {
        var pieces = Load(board);
        var (taker, prey) = (pieces[0], pieces[1]);
        var body = taker.GameObject.Get<BoardObjectRenderer>();
        var orders = new List<int>();
        var places = new List<float>();
        var attack = game.Begin(() => taker.Animator!.Attack(taker.Cell.Centre, prey.Cell.Centre, prey));
        for (var time = 0; time < 240; time++)
        {
            game.Step();
            var order = body.Visuals.Max(visual => visual.Order);
            if (orders.Count == 0 || orders[^1] != order) orders.Add(order);
            if (attack.IsCompleted) continue;
            places.Add(taker.GameObject.WorldPosition.X);
        }
        Assert.True(attack.IsCompletedSuccessfully);
        Assert.Equal([60, 50, 0], orders);
        Assert.Contains(places, x => x == prey.Cell.Centre.X - 1);
        Assert.Equal(prey.Cell.Centre, taker.GameObject.WorldPosition);
        Assert.Equal(left, prey.GameObject.Scale.Y);
        game.ExpectNoFailures();
    }

    private double Time(Func<Task> work)
    {
        var start = game.Game.Clock.Time;
        game.RunToEnd(work);
        return game.Game.Clock.Time - start;
    }

    private BoardPiece[] Load(string board)
    {
        var legend = new BoardLegend().Ground('.', "beach/sand").Object('h', "Rabbit");
        foreach (var piece in "kqrbnp") legend.Object(piece, $"white {piece}");
        var scene = game.Load(new BoardScene(legend.Read("Beach", board)));
        game.Step(2);
        return [.. scene.All<BoardPiece>().OrderBy(piece => piece.Cell.X)];
    }
}
