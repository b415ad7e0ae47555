namespace Pawnhollow.Tests;

public sealed class MovementTests
{
    /// <summary>The most valuable piece of the player can move to the cells marked "*". Rows are separated by "/".</summary>
    public static TheoryData<string, string> Moves => new()
    {
        // Rooks pass over coins. They stop before their own pieces, obstacles and the edge, and on enemies.
        { "p..../R.op./x..P.", "*..../R***./x..P." },
        { "....p/...../..B../.x.../P...P", "*...*/.*.*./..B../.x.*./P...P" },
        { "Q../.../..p", "Q**/**./*.*" },
        { "p.P/.K#/...", "**P/*K#/***" },
        { ".p.../#xx../#Nxp./...../P..P.", "*p*../#xx*./#Nxp./...*./P.*P." },
        { "../../P.", "*./*./P." },
        { ".../p.p/.P.", ".*./***/.P." },
        { ".../.p./.P.", ".../.p./.P." },
        { ".p./.../.P.", ".p./.*./.P." },
        { ".o./.../.P.", ".*./.*./.P." },
    };

    [Theory]
    [MemberData(nameof(Moves))]
    public void ComputeMoves_returns_reachable_cells_of_piece(string before, string after)
    {
        var board = Drawing.Read(before);
        var mover = board.Pieces.Where(piece => piece.Team == ChessPieces.BlackTeam).MaxBy(ChessUtils.GetPieceValue)!;
        Assert.Equal(after, Drawing.Mark(before, mover.ComputeMoves(board)));
    }

    /// <summary>A pawn guards its own pieces and threatens empty cells diagonally, but moves straight ahead.</summary>
    [Fact]
    public void Pawn_threatens_diagonal_cells_in_front()
    {
        const string drawing = "R../.P./...";
        var board = Drawing.Read(drawing);
        var pawn = board.Pieces.Single(piece => piece.PieceName == "p");
        Assert.Equal("*.*/.P./...", Drawing.Mark(drawing, ChessUtils.Cells(pawn, board, [ChessRules.PawnUpAttack])));
    }

    [Theory]
    [InlineData("Black knight", "n")]
    [InlineData("King and BISHOP", "b")]
    [InlineData("Crate", "")]
    public void ExtractPieceId_finds_piece_in_name(string name, string letter) => Assert.Equal(letter, ChessUtils.ExtractPieceId(name));
}
