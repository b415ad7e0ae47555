using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>A piece of a match, as the child sees it on the board.</summary>
public sealed class MultiplayerChessPiece : Component
{
    /// <summary>On a full board they stand close behind each other, so they are a little smaller than in the world.</summary>
    private const float Size = 0.92f;

    private static readonly string[] Kinds = ["", "pawn", "knight", "bishop", "rook", "queen", "king"];

    [Self] public BoardPiece Body { get; private set; } = null!;

    /// <summary>As the chess engine counts it, with its colour.</summary>
    public int PieceType { get; private set; }

    /// <summary>Where it stands, from 0 for a1 to 63 for h8.</summary>
    public int Square { get; set; }

    public bool IsWhite => Piece.IsWhite(PieceType);

    /// <summary>The name of its drawing below "pieces/".</summary>
    public static string KindOf(int piece) => Kinds[Piece.PieceType(piece)];

    public static Thing Make(int piece, int square, PieceSkin skin)
    {
        var body = Standing.Puppet($"pieces/{KindOf(piece)}", null, ChessPieceAnimator.States(),
            new BoardPieceSkinner(), new ChessPieceAnimator { Habit = "special" });
        body.Scale = new(Size);
        body.Get<BoardPieceSkinner>().ApplySkin(skin);
        return new Thing($"{(Piece.IsWhite(piece) ? "white" : "black")} {KindOf(piece)}",
            new BoardPiece { Type = BoardPieceType.Chess }, new BoardObjectRenderer(),
            new MultiplayerChessPiece { PieceType = piece, Square = square })
        {
            body,
        };
    }

    /// <summary>Becomes another kind of its side.</summary>
    public void SetType(int kind)
    {
        PieceType = kind | (PieceType & Piece.Black);
        foreach (var puppet in Thing.AllBelow<Puppet>(asleepToo: true)) puppet.Drawing = $"pieces/{KindOf(kind)}";
    }
}
