using System.Globalization;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Seasonal theme of the launchpad, as the service sends it. Missing values keep their default.</summary>
public sealed record LaunchpadSeason : Season
{
    private const string AudioPrefix = "mobile.kids.launchpad_seasonality.backgroundSeason.";

    /// <summary>URL of a Lottie animation.</summary>
    [Stored("background_animation")] public string? BackGroundAnimation { get; set; }

    [Stored("sky_layer_top_color")] public string? SkyLayerTopColor { get; set; }

    [Stored("sky_layer_bottom_color")] public string? SkyLayerBottomColor { get; set; }

    [Stored("sea_layer_color")] public string? SeaLayerColor { get; set; }

    /// <summary>URL of the background music, an MP3 file.</summary>
    [Stored("audio_file")] public string? AudioFile { get; set; }

    [Stored("app_icon")] public string? AppIcon { get; set; }

    /// <summary>Whether there is no season, whatever else is set: its animation or the colour of its lower sky is missing.</summary>
    public bool IsEmpty => string.IsNullOrEmpty(BackGroundAnimation) || string.IsNullOrEmpty(SkyLayerBottomColor);

    /// <summary>File name of the background music in the cache.</summary>
    public string AudioFilePath => AudioPrefix + RemoteFileService.NameOf(AudioFile ?? "");

    /// <summary>Parses a CSS colour: #RGB, #RGBA, #RRGGBB, #RRGGBBAA or a name. Returns null if it is invalid.</summary>
    public static SKColor? ReadColour(string? text)
    {
        if (string.IsNullOrEmpty(text)) return null;
        if (text[0] != '#')
        {
            var named = System.Drawing.Color.FromName(text);
            return named is { IsKnownColor: true, IsSystemColor: false } ? new SKColor((uint)named.ToArgb()) : null;
        }
        var digits = text[1..];
        if (digits.Length is 3 or 4) digits = string.Concat(digits.SelectMany(digit => new[] { digit, digit }));
        if (digits.Length == 6) digits += "ff";
        return digits.Length == 8 && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)
            ? new SKColor(value >> 8 | value << 24)
            : null;
    }
}
