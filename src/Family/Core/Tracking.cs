using System.Net.Http;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Tells the services of the family which game asks, on what kind of device.</summary>
public sealed class Tracking(AppInfo app, Display display, LaunchSettings settings)
{
    private const string Header = "X-Tivoro-Tracking";

    public const string AppName = "Pawnhollow";

    /// <summary>A usual screen of a computer, which does not tell how large it is.</summary>
    private const float UsualDotsPerInch = 96;

    private const double SmallestTablet = 6.5;

    /// <summary>The same for as long as the game runs.</summary>
    public string Value => field ??= settings.Tracking.Length > 0 ? settings.Tracking : string.Join(';',
    [
        .. settings.TrackingParameters.Select(pair => $"{pair.Key}/{pair.Value}"),
        $"Platform/{PlatformName}", $"AppVersion/{app.Version}", $"AppName/{AppName}",
        $"DeviceType/{(IsTablet(display.Size, UsualDotsPerInch) ? "tablet" : "phone")}",
    ]);

    public void Sign(HttpRequestMessage request) => request.Headers.TryAddWithoutValidation(Header, Value);

    /// <summary>What is long and narrow is a phone, however large it is. A screen that is not there yet counts as a tablet.</summary>
    public static bool IsTablet(SKSizeI size, float dotsPerInch)
    {
        var (shorter, longer) = (Math.Min(size.Width, size.Height), Math.Max(size.Width, size.Height));
        return shorter == 0 || longer / shorter < 2 && Math.Sqrt((double)shorter * shorter + (double)longer * longer) / dotsPerInch > SmallestTablet;
    }

    /// <summary>The services know two kinds of systems. Whatever is no phone counts as a computer on which games are made.</summary>
    private string PlatformName => app.PlatformName switch
    {
        "android" => "Android",
        "ios" => "iOS",
        _ => "Editor",
    };
}
