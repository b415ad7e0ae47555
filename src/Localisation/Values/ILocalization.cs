namespace Pawnhollow.Localisation;

/// <summary>One value of one locale, whatever its type.</summary>
public interface ILocalization
{
    string Key { get; }

    object? Resource { get; }

    Type Type { get; }
}
