using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Boards of the beach as drawn, solved in as few moves as possible. Positions are counted from the top left.</summary>
public sealed class ChapterRulesTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private Board board = null!;

    private BoardPiece Leader => game.Game.Scenes.Active!.Find<BoardPiecePlayer>(includeInactive: true)!.BoardPiece;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("The Snorer", "k", "~..~~~o.~|~o..~...~|K.#.p...X|~...~...~|~..~~~p.~|~~~~~~~o~", "1,2 2,3 3,2 4,2 5,2 6,2 7,2 8,2")]
    [InlineData("Crab Roundabout", "k", "~~~X~~~|~~...~~|~~...~~|~~.#.o~|~~.@.~~|Ko...~~", "1,5 2,5 2,4 2,3 2,2 2,1 3,0")]
    [InlineData("Bowing Urchins", "k", "~~~~~~o~|~.ud.d..|X.du.u..|~~~~o~~K", "6,2 5,1 4,1 3,1 2,1 1,1 0,2")]
    [InlineData("Jellyfish Bay", "r", "~X~~~~~~~|~.jj.jjo~|~~~~j~~~~|~~~~j~~~~|~~~~.jj.K", "4,4 4,1 1,1 1,0")]
    [InlineData("The Lighthouse", "k", "~~o.~.~~~|~...#..~~|....L...X|~.......~|K..~~~..~", "1,3 2,3 3,3 4,2 5,2 6,2 7,2 8,2")]
    public void Beach_board_can_be_solved_with_listed_moves(string name, string kind, string drawing, string moves)
    {
        Play(drawing, kind);
        foreach (var cell in moves.Split(' ').Select(move => Read(move, drawing)))
        {
            Move(cell);
            Assert.True(Leader.Cell == cell, $"{name}: {Leader.Cell} instead of {cell}");
        }
        game.ExpectNoFailures();
    }

    /// <summary>Only the last move can be wrong. A wrong one takes the piece back to the cell before it.</summary>
    [Theory]
    [InlineData("k", "~.ud.d..|X.du.u..|~~~~o~~K", "6,1 5,0", true)]
    [InlineData("k", "~.ud.d..|X.du.u..|~~~~o~~K", "6,1 5,1", false)]
    [InlineData("k", "~~~~.jj.K", "7,0 6,0", false)]
    [InlineData("r", "~~~~.jj.K", "5,0", false)]
    [InlineData("r", "....L..|..~.~..|..~K~..", "3,0", false)]
    [InlineData("r", "...L...|K......", "6,1", true)]
    public void Only_wrong_move_takes_piece_back(string kind, string drawing, string moves, bool isFine)
    {
        Play(drawing, kind);
        var cells = moves.Split(' ').Select(move => Read(move, drawing)).ToArray();
        var before = cells.Length > 1 ? cells[^2] : Leader.Cell;
        foreach (var cell in cells) Move(cell);
        Assert.Equal(isFine ? cells[^1] : before, Leader.Cell);
        Assert.False(Leader.HasVanished);
        game.ExpectNoFailures();
    }

    /// <summary>The player may have opened a save beside the crab. Its first move must not be a surprise.</summary>
    [Fact]
    public void Next_cell_of_crab_is_marked_before_first_move()
    {
        Play("......|..@...|......|K.....", "k");
        var crab = board.Pieces.Single(piece => piece.GameObject.Find<PinchingCrab>() is not null);
        var marker = Assert.Single(board.GameObject.Scene.Find<BoardHighlight>()![crab]);
        Assert.Equal(new Cell(2, 3), Cell.At(marker.Position));
    }

    private void Play(string drawing, string kind)
    {
        Cell[] round = [new(2, 1), new(2, 2), new(2, 3), new(3, 3), new(4, 3), new(4, 2), new(4, 1), new(3, 1)];
        var legend = new BoardLegend().Ground('.', "beach/sand").Ground('~', "beach/water", walkable: false)
            .Ground('#', "beach/sand", walkable: false).Ground('X', "beach/sand")
            .Object('K', "Leader").Object('o', "items/coin").Object('p', "beach/sleeper").Object('u', "beach/urchin")
            .Object('d', "beach/urchin", definition => definition.With("out", "false")).Object('j', "beach/jellyfish").Object('L', "beach/lighthouse")
            .Object('@', "beach/crab", definition => definition with { Waypoints = round });
        board = game.Load(new BoardScene(legend.Read("Beach", drawing.Replace('|', '\n')) with { Rules = "World" })).Find<Board>()!;
        game.Wait(0.5);
        game.RunOnMainThread(() => board.Controller!.Switcher.SwitchPiece(kind));
    }

    private static Cell Read(string place, string drawing) =>
        new(int.Parse(place.Split(',')[0]), drawing.Count(letter => letter == '|') - int.Parse(place.Split(',')[1]));

    private void Move(Cell to)
    {
        game.Until(() => board.Ruler!.PlayerTurn);
        game.Tap(to);
        game.Until(() => board.Controller!.Moves.Count == 0 && board.Ruler!.PlayerTurn);
    }
}
