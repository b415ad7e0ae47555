namespace Pawnhollow;

/// <summary>A kind of sign on the map.</summary>
/// <param name="IconTemplate">Makes its picture.</param>
/// <param name="LayoutMode">Where the picture is.</param>
/// <param name="Priority">Those with a higher one lie behind the others.</param>
public sealed record MapBeaconType(Func<Element> IconTemplate, MapBeaconLayoutMode LayoutMode = MapBeaconLayoutMode.Fix, int Priority = 0)
{
    /// <summary>How far above its beacon the picture is, in units, so that one sees who stands there.</summary>
    public float Height { get; init; }
}
