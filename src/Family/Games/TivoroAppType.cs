namespace Pawnhollow.Family;

/// <summary>The publisher's games, by their names in the services.</summary>
public enum TivoroAppType
{
    /// <summary>This game.</summary>
    Chess,

    Letterbrook,
    Tallyburrow,
    Cogmeadow,
    Brushcove,

    // The publisher's apps that this game does not list. Another product can.
    Tivoro,
    TivoroKids,
    TivoroKidsQuiz,
}
