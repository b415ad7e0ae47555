namespace Pawnhollow.Rules;

/// <summary>The chess pieces: what the child's own piece can become, and those that fight in battles.</summary>
public static class ChessPieces
{
    /// <summary>The team of the child's piece as it roams the world.</summary>
    public const string PlayerTeam = "player";

    /// <summary>The child's team in a battle, and the other one.</summary>
    public const string BlackTeam = "black";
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

    /// <summary>The pawns of a battle get their way forward when it is set up.</summary>
    public static readonly IReadOnlyList<BoardPieceConfig> Black = All(BlackTeam, [], ChessRules.PawnUpAttack);

    /// <summary>Its king looks after itself. For that of the child the rules of the battle do so, and tell it.</summary>
    public static readonly IReadOnlyList<BoardPieceConfig> White =
        [.. All(WhiteTeam, [], ChessRules.PawnDownAttack).Select(piece => piece.PieceName == "k" ? piece with { MoveProviders = [ChessRules.CarefulKing] } : piece)];

    /// <summary>Each is named after its team and its letter: "player k", "black p".</summary>
    /// <param name="content">Where they are looked up.</param>
    /// <param name="dress">Gives a piece its body, for a game in which one sees it.</param>
    public static void AddTo(Catalogue content, Func<BoardPieceConfig, BoardPieceConfig>? dress = null)
    {
        dress ??= piece => piece;
        var leader = Leader.Select(dress).ToArray();
        foreach (var piece in leader.Concat(Black.Concat(White).Select(dress))) content.Add($"{piece.Team} {piece.PieceName}", piece);
        content.Add("Leader", new PieceSwitcherConfig(leader[0], leader));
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
