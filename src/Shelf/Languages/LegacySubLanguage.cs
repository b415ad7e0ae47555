namespace Pawnhollow.Shelf;

/// <summary>Regional variants of a language.</summary>
public enum LegacySubLanguage
{
    None,
    Switzerland,
    Belgium,
    Riksmal,
}
