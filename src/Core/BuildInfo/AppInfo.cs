using System.Text.RegularExpressions;

namespace Pawnhollow.Core;

/// <summary>Says which app this is, where it runs and how it was opened.</summary>
public sealed class AppInfo(BuildEnv build, Game game)
{
    public BuildEnv BuildEnv => build;

    public string? BundleId => build.BundleId;

    public string? Version => build.BuildVersion;

    public string? FullVersion => build.FullVersionNumber;

    /// <summary>The short name of the system, as the services know it.</summary>
    public string PlatformName => OperatingSystem.IsMacOS() ? "mac"
        : OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsLinux() ? "linux"
        : OperatingSystem.IsAndroid() ? "android"
        : OperatingSystem.IsIOS() || OperatingSystem.IsTvOS() ? "ios"
        : throw new PlatformNotSupportedException($"{Environment.OSVersion.Platform} is not a platform supported by the AppUpdateService");

    /// <summary>The link that opened the app, if one did.</summary>
    public string? LaunchUrl => game.DeepLinks.First;

    public bool IsLaunchParameterPresent(string parameterName) => Find(parameterName) is not null;

    /// <summary>The value that the link gives to a parameter, whose name may be in any case. Null when it names none.</summary>
    public string? ExtractLaunchParameter(string parameterName) => Find(parameterName)?.Groups[1].Value;

    /// <summary>The value that any link gives to a parameter, whose name may be in any case. Null when it names none.</summary>
    public static string? ExtractParameter(string link, string parameterName) => Find(link, parameterName)?.Groups[1].Value;

    private Match? Find(string name) => Find(LaunchUrl ?? "", name);

    private static Match? Find(string link, string name)
    {
        var pattern = $"[?&]{Regex.Escape(name)}=([^=?&#]*)";
        var match = Regex.Match(link, pattern, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        return match.Success ? match : null;
    }
}
