using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Creates the animated bodies of the chess pieces on boards.</summary>
public static class ChessPieceBodies
{
    /// <summary>Order of the pieces in the piece bar.</summary>
    public static readonly IReadOnlyList<string> SlotOrder = ["k", "p", "r", "n", "b", "q"];

    public static void AddTo(Catalogue content) => ChessPieces.AddTo(content, AddBody);

    /// <summary>Returns a copy of the piece with a body.</summary>
    public static BoardPieceConfig AddBody(BoardPieceConfig piece) => piece with { Body = () => [Make(piece)] };

    private static GameObject Make(BoardPieceConfig piece)
    {
        var body = BodyFactory.Puppet("pieces/" + ChessPieces.Kinds[piece.PieceName], piece.Team == ChessPieces.WhiteTeam ? "night" : null,
            ChessPieceAnimator.States(), new ChessPieceAnimator { IdleClip = "special" },
            new BoardPieceOutfitter { UseEnemySkin = piece.Team == ChessPieces.WhiteTeam });
        // Draw the player's piece in front of everything else on its cell.
        if (piece.Team == ChessPieces.PlayerTeam) body.Position -= new Vector2(0, 0.01f);
        return body;
    }
}
