namespace Pawnhollow.Localisation;

/// <summary>An object, such as a part of some settings, with members that speak the language of the game.</summary>
public interface ILocalizable
{
    IEnumerable<LocalizedField> LocalizedFields { get; }
}
