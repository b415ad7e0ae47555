namespace Pawnhollow;

/// <summary>The background of a match: a landscape with its sky, without plants in the corners of the window.</summary>
/// <param name="landscape">The folder of the landscape below assets/art.</param>
/// <param name="landmark">Name of the landmark on the horizon.</param>
public sealed class ArenaBackground(string landscape, string landmark) : Component
{
    /// <summary>Offset by which the foreground layer is lower than around other boards.</summary>
    private const float FrontSunk = 55;

    /// <summary>Share of the window above the horizon.</summary>
    public const float SkyShare = Sky.Height / 720f;

    /// <summary>The large pictures that are needed for the first frame, to preload them.</summary>
    public static IEnumerable<string> FirstSeen(string landscape) =>
        new[] { "land#land-depth", "land#land-marks", "far#far-sky", "far#far-sun", "far#far-hills", "front#front-ground" }
            .Select(name => $"{landscape}/{name}");

    [Inject(Optional = true)] private readonly ArenaBoard? board = null;

    protected override void OnCreated()
    {
        GameObject.Add(new GameObject("Ground",
            new BackgroundGround(landscape, isLand: true) { Order = -100, Hidden = board is null ? null : () => board.Covered }));
        GameObject.Add(new GameObject("Front", new Foreground(landscape) { Order = -90, Sink = FrontSunk }));
        GameObject.Add(new GameObject("Sky", new Sky(landscape) { Order = -80, Next = landmark, IsSunOnLeft = true }));
    }
}
