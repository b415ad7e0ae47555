namespace Pawnhollow.Localisation;

/// <summary>A localised text, picture, sound or font with its key.</summary>
public sealed record Localization<T>(string Key, T Resource) : ILocalization
{
    object? ILocalization.Resource => Resource;

    public Type Type => typeof(T);
}
