namespace Pawnhollow.Localisation;

/// <summary>Values of one type that are loaded together.</summary>
public interface ILocalizationBundle : IEnumerable<ILocalization>
{
    string Name { get; }

    Type LocalizationType { get; }
}
