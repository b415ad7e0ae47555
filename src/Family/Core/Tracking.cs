using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Tells the family's services which game sends a request, and from what kind of device.</summary>
public sealed class Tracking(AppInfo app, Display display, LaunchSettings settings)
{
    private const string Header = "X-Tivoro-Tracking";

    public const string AppName = "Pawnhollow";

    /// <summary>Assumed density in dots per inch, because computer screens do not report theirs.</summary>
    private const float UsualDotsPerInch = 96;

    /// <summary>Diagonal in inches.</summary>
    private const double SmallestTablet = 6.5;

    /// <summary>Value of the tracking header. Does not change while the game runs.</summary>
    public string Value => field ??= settings.Tracking.Length > 0 ? settings.Tracking : string.Join(';',
    [
        .. settings.TrackingParameters.Select(pair => $"{pair.Key}/{pair.Value}"),
        $"Platform/{PlatformName}", $"AppVersion/{app.Version}", $"AppName/{AppName}",
        $"DeviceType/{(IsTablet(display.Size, UsualDotsPerInch) ? "tablet" : "phone")}",
    ]);

    public void Sign(HttpRequestMessage request) => request.Headers.TryAddWithoutValidation(Header, Value);

    /// <summary>
    /// Returns whether a screen of this size is a tablet. A long, narrow one is a phone, however large it is. An unknown size counts as a
    /// tablet.
    /// </summary>
    public static bool IsTablet(SKSizeI size, float dotsPerInch)
    {
        var (shorter, longer) = (Math.Min(size.Width, size.Height), Math.Max(size.Width, size.Height));
        return shorter == 0 || longer / shorter < 2 && Math.Sqrt((double)shorter * shorter + (double)longer * longer) / dotsPerInch > SmallestTablet;
    }

    /// <summary>The services know two phone systems. Everything else counts as a developer's computer.</summary>
    private string PlatformName => app.PlatformName switch
    {
        "android" => "Android",
        "ios" => "iOS",
        _ => "Editor",
    };
}
