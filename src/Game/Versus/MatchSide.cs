namespace Pawnhollow;

/// <summary>The player of one side of a match, and the outfit of its pieces.</summary>
/// <param name="Challenger">The computer opponent, or null for a human player.</param>
/// <param name="Outfit">The outfit of all its pieces.</param>
public sealed record MatchSide(Challenger? Challenger, Outfit Outfit)
{
    public bool IsHuman => Challenger is null;

    /// <summary>Name of the drawing that represents the player.</summary>
    public string Drawing => Challenger?.RendererTemplate ?? "pieces/king";

    /// <summary>
    /// The look of the pieces: white uses the day colours, black the night colours. An outfit can have another variant for white.
    /// </summary>
    public PieceSkin SkinFor(bool isWhite) =>
        new() { Colours = isWhite ? null : "night", Outfit = isWhite ? Outfit.EnemySkin ?? Outfit.Skin : Outfit.Skin };
}
