using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>No release of the game is published for the operating system, or none that could be read.</summary>
/// <param name="bundleId">Identifier of the game.</param>
/// <param name="platform">Name of the operating system; empty for all.</param>
/// <param name="inner">The error of the request; null if there was none.</param>
public sealed class NoReleaseException(string bundleId, string platform, Exception? inner = null)
    : ServiceException($"No release found of {bundleId} for {(platform.Length > 0 ? platform : "any system")}: {inner?.Message ?? "none is published."}", inner)
{
    public string BundleId => bundleId;

    public string Platform => platform;
}
