namespace Pawnhollow.Localisation;

/// <summary>A set of localised values of one type that are loaded together.</summary>
public interface ILocalizationBundle : IEnumerable<ILocalization>
{
    string Name { get; }

    Type LocalizationType { get; }
}
