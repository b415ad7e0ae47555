namespace Pawnhollow.Family;

/// <summary>A film in one aspect ratio.</summary>
/// <param name="Name">Name for developers.</param>
/// <param name="Width">In pixels.</param>
/// <param name="Height">In pixels.</param>
public sealed record VideoSetting(string Name, int Width, int Height)
{
    /// <summary>Address for all languages that are not in <see cref="Localizations"/>.</summary>
    public string ExternalVideoUrl { get; init; } = "";

    /// <summary>Name of a cutscene, or path of a file in the assets folder.</summary>
    public string EmbeddedVideoPath { get; init; } = "";

    /// <summary>Addresses by language code.</summary>
    public IReadOnlyDictionary<string, string> Localizations { get; init; } = new Dictionary<string, string>();

    public float Ratio => Height == 0 ? 0 : (float)Width / Height;

    public string GetURLForLanguageCode(string code) => Localizations.GetValueOrDefault(code, ExternalVideoUrl);
}
