namespace Pawnhollow;

/// <summary>A kind of sign on the map.</summary>
/// <param name="IconTemplate">Makes its picture.</param>
/// <param name="LayoutMode">Where the picture is.</param>
/// <param name="Priority">Those with a higher one lie behind the others.</param>
public sealed record MapBeaconType(Func<Element> IconTemplate, MapBeaconLayoutMode LayoutMode = MapBeaconLayoutMode.Fix, int Priority = 0)
{
    /// <summary>Whether one can go there now. Another sign that is touched in vain points here.</summary>
    public bool IsOpen { get; init; }

    /// <summary>Whether it refuses a touch, since nobody can go there yet.</summary>
    public bool IsShut { get; init; }

    /// <summary>How far above its beacon the picture is, in units, so that one sees who stands there.</summary>
    public float Height { get; init; }
}
