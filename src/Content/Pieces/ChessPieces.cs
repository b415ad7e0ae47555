using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>The chess pieces: what the child's own piece can become, and those that fight in battles.</summary>
public static class ChessPieces
{
    /// <summary>The team of the child's piece as it roams the world.</summary>
    public const string PlayerTeam = "player";

    /// <summary>The child's team in a battle, and the other one.</summary>
    public const string BlackTeam = "black";
    public const string WhiteTeam = "white";

    /// <summary>Which letter means which drawing.</summary>
    public static readonly IReadOnlyDictionary<string, string> Kinds = new Dictionary<string, string>
    {
        ["k"] = "king",
        ["q"] = "queen",
        ["r"] = "rook",
        ["b"] = "bishop",
        ["n"] = "knight",
        ["p"] = "pawn",
    };

    /// <summary>The order in which they sit in the bar.</summary>
    public static readonly IReadOnlyList<string> Seats = ["k", "p", "r", "n", "b", "q"];

    public static readonly IReadOnlyList<BoardPieceConfig> Leader = All(PlayerTeam, [ChessRules.PawnUp], ChessRules.PawnUpAttack);

    /// <summary>The pawns of a battle get their way forward when it is set up.</summary>
    public static readonly IReadOnlyList<BoardPieceConfig> Black = All(BlackTeam, [], ChessRules.PawnUpAttack);

    public static readonly IReadOnlyList<BoardPieceConfig> White = All(WhiteTeam, [], ChessRules.PawnDownAttack);

    /// <summary>Each is named after its team and its letter: "player k", "black p".</summary>
    public static void AddTo(Catalogue content)
    {
        foreach (var piece in Leader.Concat(Black).Concat(White)) content.Add($"{piece.Team} {piece.PieceName}", piece);
        content.Add("Leader", new PieceSwitcherConfig(Leader[0], Leader));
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
        new() { PieceName = name, Team = team, MoveProviders = moves, AttackProviders = moves, Body = () => [Body(name, team)] };

    private static Thing Body(string name, string team)
    {
        var body = Standing.Puppet("pieces/" + Kinds[name], team == WhiteTeam ? "night" : null, ChessPieceAnimator.States(),
            new ChessPieceAnimator { Habit = "special" },
            new BoardPieceOutfitter { UseEnemySkin = team == WhiteTeam });
        // The child's own piece is seen in front of whatever is on its square.
        if (team == PlayerTeam) body.Position -= new Vector2(0, 0.01f);
        return body;
    }
}
