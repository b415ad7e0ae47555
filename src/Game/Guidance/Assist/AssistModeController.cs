namespace Pawnhollow;

/// <summary>Shows path markers if the profile has them switched on, and stores each change in the profile.</summary>
public sealed class AssistModeController : Component
{
    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject] private readonly BeaconSystemSettings settings = null!;
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    protected override void OnCreated()
    {
        settings.SilentOnAwake = beaconSystem.Silent = !progress.Status.AssistMode;
        beaconSystem.SilentChanged += SaveAssistMode;
    }

    protected override void OnDestroyed()
    {
        if (beaconSystem.IfAlive() is { } system) system.SilentChanged -= SaveAssistMode;
    }

    private void SaveAssistMode(bool isSilent) => progress.Change(status => status.AssistMode = !isSilent);
}
