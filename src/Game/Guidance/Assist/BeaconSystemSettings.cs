namespace Pawnhollow;

/// <summary>
/// Initial state of the <see cref="BeaconSystem"/>, shared by all scenes. <see cref="AssistModeController"/> sets it from the profile.
/// </summary>
public sealed class BeaconSystemSettings
{
    /// <summary>Whether the first groups open when the scene starts.</summary>
    public bool StartOnAwake { get; init; } = true;

    /// <summary>Whether beacons are hidden at the start.</summary>
    public bool SilentOnAwake { get; set; } = true;
}
