namespace Pawnhollow.Shelf;

/// <summary>The looks of a whole team, one for each kind of chess piece.</summary>
/// <param name="Skins">By the letter of the piece: k, q, r, b, n, p.</param>
public sealed record ChessTeamSkinner(IReadOnlyDictionary<string, PieceSkin> Skins)
{
    /// <summary>Of pawns that walk up the board, away from the child, when they look different.</summary>
    public PieceSkin? PawnUp { get; init; }

    /// <summary>Null for what is no letter of a chess piece.</summary>
    public PieceSkin? GetSkin(string letter, bool up = false) =>
        up && letter == "p" && PawnUp is not null ? PawnUp : Skins.GetValueOrDefault(letter);

    /// <summary>Dresses a piece that is named after its kind, such as "white pawn".</summary>
    public void Skin(BoardPieceSkinner skinner, bool up = false)
    {
        if (GetSkin(ChessUtils.ExtractPieceId(skinner.GameObject.Name), up) is { } skin) skinner.ApplySkin(skin);
    }

    /// <summary>Dresses a piece, if something on it or below it can put on a skin.</summary>
    public void SkinPiece(GameObject piece, string pieceName, bool up = false)
    {
        if (GetSkin(pieceName.ToLowerInvariant(), up) is { } skin) piece.FindBelow<BoardPieceSkinner>()?.ApplySkin(skin);
    }
}
