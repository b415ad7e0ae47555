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

    // Other apps of the publisher. This game does not show them, but another product can.
    Tivoro,
    TivoroKids,
    TivoroKidsQuiz,
}
