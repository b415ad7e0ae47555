namespace Pawnhollow.Localisation;

/// <summary>A localised value of any type, with its key.</summary>
public interface ILocalization
{
    string Key { get; }

    object? Resource { get; }

    Type Type { get; }
}
