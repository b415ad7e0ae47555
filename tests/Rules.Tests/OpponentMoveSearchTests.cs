namespace Pawnhollow.Tests;

/// <summary>Which move the opponent chooses. Capitals are the player's pieces.</summary>
public sealed class OpponentMoveSearchTests
{
    [Theory]
    [InlineData("a free pawn is taken", "q..P", "0,0 3,0")]
    [InlineData("a guarded one is not worth a queen", "q.PR", "0,0 1,0")]
    [InlineData("a guarded rook is worth a knight", "..n/.../KR#", "2,2 1,0")]
    [InlineData("in check only that counts", "k..R###/#b##.rQ", "1,0 2,1")]
    [InlineData("mated, nobody moves", "k.R/..R", "")]
    [InlineData("and neither when there is no way", "P/p", "")]
    public void OpponentMoveSearch_finds_best_move(string what, string drawing, string expected)
    {
        for (var seed = 0; seed < 5; seed++) Assert.True(Search(drawing, seed) == expected, $"{what}: {Search(drawing, seed)}");
    }

    [Fact]
    public void OpponentMoveSearch_at_random_returns_any_legal_move()
    {
        var moves = Enumerable.Range(0, 200).Select(seed => Search("k.P/...", seed, true)).ToHashSet();
        Assert.Equal(["0,1 0,0", "0,1 1,0", "0,1 1,1"], moves.Order());
    }

    [Theory]
    [InlineData(5, 4)]
    [InlineData(5, 0)]
    [InlineData(3, 7)]
    public void ChessSortedListRandomizer_keeps_share_of_random_moves(int size, int random)
    {
        var bag = new ChessSortedListRandomizer(new RandomNumbers(1), size, random);
        var draws = Enumerable.Range(0, 20 * size).Select(_ => bag.IsRandom()).ToArray();
        Assert.All(draws.Chunk(size), chunk => Assert.Equal(Math.Min(size, random), chunk.Count(isRandom => isRandom)));
        if (random is > 0 and < 5) Assert.True(draws.Chunk(size).Select(chunk => Array.IndexOf(chunk, false)).Distinct().Count() > 1);
    }

    private static string Search(string drawing, int seed, bool atRandom = false)
    {
        var board = Drawing.Read(drawing, pawnsMoved: true);
        var move = new OpponentMoveSearch(board, ChessPieces.WhiteTeam, atRandom, new RandomNumbers(seed)).ComputeBestMove().Move;
        return move is null ? "" : $"{move.From} {move.To}";
    }
}
