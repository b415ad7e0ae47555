namespace Pawnhollow.Shelf;

/// <summary>Which word for one is meant: "un" or "une" in French, "en" or "ett" in Norwegian.</summary>
public enum Gender
{
    None = 0,
    Masculine = 0,
    Feminine = 1,
    En = 0,
    Ett = 1,
}
