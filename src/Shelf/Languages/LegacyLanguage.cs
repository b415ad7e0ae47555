namespace Pawnhollow.Shelf;

/// <summary>
/// Language numbers of the game's older texts. Keep their order: it is the index of the culture names and the order of the language
/// switch.
/// </summary>
public enum LegacyLanguage
{
    English, French, Norwegian, Swedish, Spanish, Korean, Italian, Danish, German, Russian, ChineseTraditional, Finnish, Dutch,
    Estonian, Czech, Lithuanian, Hungarian, Japanese, NorwegianBokmal, NorwegianNynorsk,
}
