namespace Pawnhollow;

/// <summary>How the beacons of a scene begin. All scenes share it, and <see cref="AssistModeController"/> asks the child who plays.</summary>
public sealed class BeaconSystemSettings
{
    /// <summary>Looks at the start which groups are open.</summary>
    public bool StartOnAwake { get; init; } = true;

    /// <summary>Nothing is shown before a caller switches it on.</summary>
    public bool SilentOnAwake { get; set; } = true;
}
