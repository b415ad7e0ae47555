/*
 * Answers queries for the releases of one bundle ID: a list for a platform, or a single release.
 * All and the single-release route both build their entries with Describe, so their fields agree.
 * The platform is echoed without a check, and a foreign bundle gives 404.
 */
namespace Pawnhollow.LocalServices;

/// <summary>Lists the published releases of the game. Other bundle IDs have none.</summary>
internal sealed class Releases : IServiceModule
{
    private const string Game = "com.pawnhollow.game";

    /// <summary>
    /// Keep these from oldest to newest, because "minimal" takes the first and "latest" the last.
    /// </summary>
    private static readonly string[] Versions = ["0.1.0", "0.2.0"];

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("releases/{bundle}.json", (string bundle) => All(bundle, "linux"));
        routes.MapGet("releases/{bundle}/{platform}.json", All);
        routes.MapGet("releases/{bundle}/{platform}/{version}.json", (string bundle, string platform, string version) =>
        {
            // "latest" becomes 0.2.0 and "minimal" 0.1.0. Other text must equal a listed version,
            // or the answer is 404.
            var number = version switch { "latest" => Versions[^1], "minimal" => Versions[0], _ => version };
            return bundle == Game && Versions.Contains(number) ? Results.Ok(Describe(platform, number)) : Results.NotFound();
        });
    }

    private static IResult All(string bundle, string platform) =>
        bundle == Game ? Results.Ok(Versions.Select(version => Describe(platform, version))) : Results.NotFound();

    private static object Describe(string platform, string version) =>
        new { bundle_id = Game, version, released_at = "2026-01-01T12:00:00.0000000Z", operating_system = platform };
}
