namespace Pawnhollow;

/// <summary>A type of icon on the map.</summary>
/// <param name="IconTemplate">Creates the icon.</param>
/// <param name="LayoutMode">How the icon is positioned.</param>
/// <param name="Priority">Icons with a higher priority are drawn behind the others.</param>
public sealed record MapBeaconType(Func<Element> IconTemplate, MapBeaconLayoutMode LayoutMode = MapBeaconLayoutMode.Fix, int Priority = 0)
{
    /// <summary>Whether the player can go there now. A tap on a locked icon makes this one hop.</summary>
    public bool IsOpen { get; init; }

    /// <summary>Whether the place is still locked. The icon refuses taps.</summary>
    public bool IsLocked { get; init; }

    /// <summary>Height of the icon above its beacon, in units. It keeps a piece there visible.</summary>
    public float Height { get; init; }
}
