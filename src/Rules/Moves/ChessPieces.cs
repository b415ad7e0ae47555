namespace Pawnhollow.Rules;

/// <summary>The chess pieces: the kinds that the player's piece can become, and the pieces of both teams in battles.</summary>
public static class ChessPieces
{
    /// <summary>The team of the player's piece in the open world.</summary>
    public const string PlayerTeam = "player";

    /// <summary>The player's team in a battle.</summary>
    public const string BlackTeam = "black";

    /// <summary>The opponent's team in a battle.</summary>
    public const string WhiteTeam = "white";

    /// <summary>The letter of each kind, and its name.</summary>
    public static readonly IReadOnlyDictionary<string, string> Kinds = new Dictionary<string, string>
    {
        ["k"] = "king",
        ["q"] = "queen",
        ["r"] = "rook",
        ["b"] = "bishop",
        ["n"] = "knight",
        ["p"] = "pawn",
    };

    public static readonly IReadOnlyList<BoardPieceConfig> Leader = All(PlayerTeam, [ChessRules.PawnUp], ChessRules.PawnUpAttack);

    /// <summary>The player's battle pieces. The pawns get their movement rule when a battle is set up.</summary>
    public static readonly IReadOnlyList<BoardPieceConfig> Black = All(BlackTeam, [], ChessRules.PawnUpAttack);

    /// <summary>
    /// The opponent's battle pieces. Their king never moves to an attacked cell. The player's king can try, but the rules of the battle
    /// take the move back and show why.
    /// </summary>
    public static readonly IReadOnlyList<BoardPieceConfig> White =
        [.. All(WhiteTeam, [], ChessRules.PawnDownAttack)
            .Select(piece => piece.PieceName == "k" ? piece with { MoveProviders = [ChessRules.CarefulKing] } : piece)];

    /// <summary>Adds each piece under its team and letter, such as "player k" or "black p".</summary>
    /// <param name="addBody">Adds a body to a piece, for games in which it is visible.</param>
    public static void AddTo(Catalogue content, Func<BoardPieceConfig, BoardPieceConfig>? addBody = null)
    {
        addBody ??= piece => piece;
        var playerPieces = Leader.Select(addBody).ToArray();
        foreach (var piece in playerPieces.Concat(Black.Concat(White).Select(addBody))) content.Add($"{piece.Team} {piece.PieceName}", piece);
        content.Add("Leader", new PieceSwitcherConfig(playerPieces[0], playerPieces));
    }

    private static IReadOnlyList<BoardPieceConfig> All(string team, BoardPieceMoveProvider[] pawn, BoardPieceMoveProvider pawnAttack) =>
    [
        Piece("k", team, [ChessRules.King]),
        Piece("q", team, [ChessRules.Queen]),
        Piece("r", team, [ChessRules.Rook]),
        Piece("b", team, [ChessRules.Bishop]),
        Piece("n", team, [ChessRules.Knight]),
        Piece("p", team, pawn) with { AttackProviders = [pawnAttack] },
    ];

    private static BoardPieceConfig Piece(string name, string team, BoardPieceMoveProvider[] moves) =>
        new() { PieceName = name, Team = team, MoveProviders = moves, AttackProviders = moves };
}
