using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Boards of the beach as they are drawn, solved in as few moves as they can be. Places are counted from the top left.</summary>
public sealed class ChapterRulesTests
{
    [Theory]
    [InlineData("The Snorer", "k", "~..~~~o.~|~o..~...~|K.#.p...X|~...~...~|~..~~~p.~|~~~~~~~o~", "1,2 2,3 3,2 4,2 5,2 6,2 7,2 8,2")]
    [InlineData("Crab Roundabout", "k", "~~~X~~~|~~...~~|~~...~~|~~.#.o~|~~.@.~~|Ko...~~", "1,5 2,5 2,4 2,3 2,2 2,1 3,0")]
    [InlineData("Bowing Urchins", "k", "~~~~~~o~|~.ud.d..|X.du.u..|~~~~o~~K", "6,2 5,1 4,1 3,1 2,1 1,1 0,2")]
    [InlineData("Jellyfish Bay", "r", "~X~~~~~~~|~.jj.jjo~|~~~~j~~~~|~~~~j~~~~|~~~~.jj.K", "4,4 4,1 1,1 1,0")]
    [InlineData("The Lighthouse", "k", "~~o.~.~~~|~...#..~~|....L...X|~.......~|K..~~~..~", "1,3 2,3 3,3 4,2 5,2 6,2 7,2 8,2")]
    public void ABoardIsSolved(string name, string kind, string drawing, string moves)
    {
        using var game = Play(drawing, kind);
        foreach (var cell in moves.Split(' ').Select(move => Read(move, drawing)))
        {
            Move(game, cell);
            Assert.True(game.Leader.Cell == cell, $"{name}: {game.Leader.Cell} instead of {cell}");
        }
        game.Game.ExpectNoFailures();
    }

    /// <summary>What the boards are about: a mistake leads back, and the piece stands where it stood.</summary>
    [Theory]
    [InlineData("k", "~.ud.d..|X.du.u..|~~~~o~~K", "6,1 5,0", true)]
    [InlineData("k", "~.ud.d..|X.du.u..|~~~~o~~K", "6,1 5,1", false)]
    [InlineData("k", "~~~~.jj.K", "7,0 6,0", false)]
    [InlineData("r", "~~~~.jj.K", "5,0", false)]
    [InlineData("r", "....L..|..~.~..|..~K~..", "3,0", false)]
    [InlineData("r", "...L...|K......", "6,1", true)]
    public void AMistakeLeadsBack(string kind, string drawing, string moves, bool isFine)
    {
        using var game = Play(drawing, kind);
        var cells = moves.Split(' ').Select(move => Read(move, drawing)).ToArray();
        var before = cells.Length > 1 ? cells[^2] : game.Leader.Cell;
        foreach (var cell in cells) Move(game, cell);
        Assert.Equal(isFine ? cells[^1] : before, game.Leader.Cell);
        Assert.False(game.Leader.HasVanished);
        game.Game.ExpectNoFailures();
    }

    private static BoardGame Play(string drawing, string kind)
    {
        var legend = new BoardLegend().Ground('.').Ground('~', walkable: false).Ground('#', walkable: false).Ground('X')
            .Thing('K', "Leader").Thing('o', "Coin").Thing('p', "white p").Thing('u', "Spikes").Thing('d', "Hidden spikes")
            .Thing('j', "Jellyfish").Thing('L', "Lighthouse").Thing('@', "Crab");
        var game = new BoardGame(legend.Read("Beach", drawing.Replace('|', '\n')) with { Rules = "World" }, Install);
        game.Game.Do(() => game.Board.Controller!.Switcher.SwitchPiece(kind));
        return game;
    }

    private static void Install(Game game)
    {
        game.Content.Add<ThingTemplate>("Jellyfish", _ => new Thing("Jellyfish",
            new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new Spikes(), new SpikesInteractors()));
        game.Content.Add<ThingTemplate>("Lighthouse", _ => Creature(ChessRules.Rook, new Lookout(), eatable: true));
        game.Content.Add<ThingTemplate>("Crab", _ => Creature(
            new BoardPieceMoveProvider { RelativesPositions = [.. Enumerable.Range(0, 25).Select(i => new RelativePos(i % 5 - 2, i / 5 - 2))] },
            new BehaviorPath
            {
                Path = [new(2, 1), new(2, 2), new(2, 3), new(3, 3), new(4, 3), new(4, 2), new(4, 1), new(3, 1)],
                ChessPieceType = BoardPieceType.Interactive,
            },
            eatable: false));
    }

    private static Thing Creature(BoardPieceMoveProvider moves, BoardPieceBehavior behaviour, bool eatable) =>
        new("Creature", new BoardPiece
        {
            Type = BoardPieceType.Chess,
            Team = ChessPieces.WhiteTeam,
            Eatable = eatable,
            MoveProviders = [moves],
            Behaviors = new() { SubBehaviors = [behaviour] },
        }, behaviour);

    private static Cell Read(string place, string drawing) =>
        new(int.Parse(place.Split(',')[0]), drawing.Count(letter => letter == '|') - int.Parse(place.Split(',')[1]));

    private static void Move(BoardGame game, Cell to)
    {
        var rules = game.Board.Thing.FindBelow<LeaderModeRules>()!;
        game.Game.Until(() => rules.PlayerTurn);
        game.Tap(to.X, to.Y);
        game.Game.Until(() => game.Board.Controller!.Moves.Count == 0 && rules.PlayerTurn);
    }

    /// <summary>Catches whoever stands in its light, and stays where it is.</summary>
    private sealed class Lookout : BoardPieceBehavior
    {
        public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
        {
            await Seconds(0.2);
            var seen = piece.ComputeMoves(board).Select(cell => ChessUtils.FindPrey(piece, board, cell))
                .FirstOrDefault(prey => prey is not null);
            return seen is null ? null : new BoardMove(piece, board, piece.Cell, seen.Cell);
        }
    }
}
