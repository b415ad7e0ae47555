using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>How the chess pieces look on boards.</summary>
public static class ChessPieceBodies
{
    /// <summary>The order in which they sit in the bar.</summary>
    public static readonly IReadOnlyList<string> Seats = ["k", "p", "r", "n", "b", "q"];

    public static void AddTo(Catalogue content) => ChessPieces.AddTo(content, Dress);

    /// <summary>The same piece with a body.</summary>
    public static BoardPieceConfig Dress(BoardPieceConfig piece) => piece with { Body = () => [Make(piece)] };

    private static GameObject Make(BoardPieceConfig piece)
    {
        var body = BodyFactory.Puppet("pieces/" + ChessPieces.Kinds[piece.PieceName], piece.Team == ChessPieces.WhiteTeam ? "night" : null,
            ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" },
            new BoardPieceOutfitter { UseEnemySkin = piece.Team == ChessPieces.WhiteTeam });
        // The child's own piece is seen in front of whatever is on its square.
        if (piece.Team == ChessPieces.PlayerTeam) body.Position -= new Vector2(0, 0.01f);
        return body;
    }
}
