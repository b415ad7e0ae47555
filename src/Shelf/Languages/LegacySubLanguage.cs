namespace Pawnhollow.Shelf;

/// <summary>What is said otherwise in a part of a language's country, or beyond it.</summary>
public enum LegacySubLanguage
{
    None,
    Switzerland,
    Belgium,
    Riksmal,
}
