namespace Pawnhollow.Shelf;

/// <summary>The skins of a team, one for each type of chess piece.</summary>
/// <param name="Skins">Skins by piece letter: k, q, r, b, n, p.</param>
public sealed record ChessTeamSkinner(IReadOnlyDictionary<string, PieceSkin> Skins)
{
    /// <summary>Skin for pawns that move up the board, away from the player. Null if they look like the others.</summary>
    public PieceSkin? PawnUp { get; init; }

    /// <summary>Returns null if the letter is not that of a chess piece or has no skin.</summary>
    public PieceSkin? GetSkin(string letter, bool up = false) =>
        up && letter == "p" && PawnUp is not null ? PawnUp : Skins.GetValueOrDefault(letter);

    /// <summary>Applies the skin to a piece that is named after its type, such as "white pawn".</summary>
    public void Skin(BoardPieceSkinner skinner, bool up = false)
    {
        if (GetSkin(ChessUtils.ExtractPieceId(skinner.GameObject.Name), up) is { } skin) skinner.ApplySkin(skin);
    }

    /// <summary>Applies the skin to the first <see cref="BoardPieceSkinner"/> on the piece or below it, if there is one.</summary>
    public void SkinPiece(GameObject piece, string pieceName, bool up = false)
    {
        if (GetSkin(pieceName.ToLowerInvariant(), up) is { } skin) piece.FindBelow<BoardPieceSkinner>()?.ApplySkin(skin);
    }
}
