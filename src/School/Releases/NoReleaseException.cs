using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>No release of the game is published for the operating system, or none that could be read.</summary>
public sealed class NoReleaseException(string bundleId, string platform, Exception? inner = null)
    : ServiceException($"No release found of {bundleId} for {platform}: {inner?.Message ?? "none is published."}", inner)
{
    public string BundleId => bundleId;

    public string Platform => platform;
}
