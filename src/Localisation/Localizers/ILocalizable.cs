namespace Pawnhollow.Localisation;

/// <summary>An object with localised members, such as an entry of a settings object.</summary>
public interface ILocalizable
{
    IEnumerable<LocalizedField> LocalizedFields { get; }
}
