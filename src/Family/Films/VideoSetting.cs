namespace Pawnhollow.Family;

/// <summary>A film in one shape.</summary>
/// <param name="Name">For those who make the game.</param>
/// <param name="Width">In pixels.</param>
/// <param name="Height">In pixels.</param>
public sealed record VideoSetting(string Name, int Width, int Height)
{
    /// <summary>Where it is in every language that has none of its own.</summary>
    public string ExternalVideoUrl { get; init; } = "";

    /// <summary>The name of the play, or the path of a file below the assets.</summary>
    public string EmbeddedVideoPath { get; init; } = "";

    /// <summary>Where it is, by the code of a language.</summary>
    public IReadOnlyDictionary<string, string> Localizations { get; init; } = new Dictionary<string, string>();

    public float Ratio => Height == 0 ? 0 : (float)Width / Height;

    public string GetURLForLanguageCode(string code) => Localizations.GetValueOrDefault(code, ExternalVideoUrl);
}
