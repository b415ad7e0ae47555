using System.Text.RegularExpressions;

namespace Pawnhollow.Core;

/// <summary>Version and platform of the app, and the link that opened it.</summary>
public sealed class AppInfo(BuildEnv build, Game game)
{
    public BuildEnv BuildEnv => build;

    public string? BundleId => build.BundleId;

    public string? Version => build.BuildVersion;

    public string? FullVersion => build.FullVersionNumber;

    /// <summary>Short name of the operating system, as the services expect it.</summary>
    public string PlatformName => OperatingSystem.IsMacOS() ? "mac"
        : OperatingSystem.IsWindows() ? "windows"
        : OperatingSystem.IsLinux() ? "linux"
        : OperatingSystem.IsAndroid() ? "android"
        : OperatingSystem.IsIOS() || OperatingSystem.IsTvOS() ? "ios"
        : throw new PlatformNotSupportedException($"Unsupported platform: {Environment.OSVersion.Platform}");

    /// <summary>The link that opened the app, or null.</summary>
    public string? LaunchUrl => game.DeepLinks.First;

    public bool IsLaunchParameterPresent(string parameterName) => Find(parameterName) is not null;

    /// <summary>Returns the value of a parameter of the launch link, or null. The name is case-insensitive.</summary>
    public string? ExtractLaunchParameter(string parameterName) => Find(parameterName)?.Groups[1].Value;

    /// <summary>Returns the value of a parameter of a link, or null. The name is case-insensitive.</summary>
    public static string? ExtractParameter(string link, string parameterName) => Find(link, parameterName)?.Groups[1].Value;

    private Match? Find(string name) => Find(LaunchUrl ?? "", name);

    private static Match? Find(string link, string name)
    {
        var pattern = $"[?&]{Regex.Escape(name)}=([^=?&#]*)";
        var match = Regex.Match(link, pattern, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        return match.Success ? match : null;
    }
}
