namespace Pawnhollow.Shelf;

/// <summary>
/// Enables the debug menu while the active legacy profile has a certain name, and disables it for all others. So testers can share a device
/// with players.
/// </summary>
public sealed class ProfileSwitcherDebugger : Component
{
    [Inject] private readonly DebugSystem debugSystem = null!;
    [Inject(Optional = true)] private readonly LegacyProfileManager? profileManager = null;

    private string? cachedProfileName;

    /// <summary>The name that enables the menu, in upper or lower case.</summary>
    public string DebuggerProfileName { get; init; } = "QIXO";

    protected override void OnCreated()
    {
        if (profileManager is null) GameObject.Active = false;
    }

    protected override void Update()
    {
        if (profileManager is not { ProfileCount: > 0, CurrentProfile.Name: var name } || name == cachedProfileName) return;
        cachedProfileName = name;
        debugSystem.Enabled = name.Equals(DebuggerProfileName, StringComparison.OrdinalIgnoreCase);
    }
}
