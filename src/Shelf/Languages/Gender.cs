namespace Pawnhollow.Shelf;

/// <summary>Grammatical gender of the number one: "un" or "une" in French, "en" or "ett" in Norwegian.</summary>
public enum Gender
{
    None = 0,
    Masculine = 0,
    Feminine = 1,
    En = 0,
    Ett = 1,
}
