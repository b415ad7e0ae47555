namespace Pawnhollow.Family;

/// <summary>The games of the family, by the names under which the services know them.</summary>
public enum TivoroAppType
{
    /// <summary>This one.</summary>
    Chess,

    Letterbrook,
    Tallyburrow,
    Cogmeadow,
    Brushcove,
}
