namespace Pawnhollow.Localisation;

/// <summary>A text, a picture, a sound or a font, and the key by which it is found.</summary>
public sealed record Localization<T>(string Key, T Resource) : ILocalization
{
    object? ILocalization.Resource => Resource;

    public Type Type => typeof(T);
}
