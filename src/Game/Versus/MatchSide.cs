namespace Pawnhollow;

/// <summary>Who plays a side of a match, and what all its pieces wear.</summary>
/// <param name="Challenger">The rival; none is a child at the screen.</param>
/// <param name="Outfit">What they wear.</param>
public sealed record MatchSide(Challenger? Challenger, Outfit Outfit)
{
    public bool IsHuman => Challenger is null;

    /// <summary>The drawing of the one who plays.</summary>
    public string Drawing => Challenger?.RendererTemplate ?? "pieces/king";

    /// <summary>White wears the colours of the day, black those of the night. An outfit can have another form for white.</summary>
    public PieceSkin SkinFor(bool isWhite) =>
        new() { Colours = isWhite ? null : "night", Outfit = isWhite ? Outfit.EnemySkin ?? Outfit.Skin : Outfit.Skin };
}
