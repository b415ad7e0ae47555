namespace Pawnhollow.Shelf;

/// <summary>The languages as the game's older texts number them. Their order never changes: one steps through them.</summary>
public enum LegacyLanguage
{
    English, French, Norwegian, Swedish, Spanish, Korean, Italian, Danish, German, Russian, ChineseTraditional, Finnish, Dutch,
    Estonian, Czech, Lithuanian, Hungarian, Japanese, NorwegianBokmal, NorwegianNynorsk,
}
