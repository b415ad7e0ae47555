namespace Pawnhollow;

/// <summary>Keeps for each child whether it wants to be shown the way.</summary>
public sealed class AssistModeController : Component
{
    [Inject] private readonly ProfileStatusManager progress = null!;
    [Inject] private readonly BeaconSystemSettings settings = null!;
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    protected override void OnCreated()
    {
        settings.SilentOnAwake = beaconSystem.Silent = !progress.Status.AssistMode;
        beaconSystem.SilentChanged += Remember;
    }

    protected override void OnDestroyed()
    {
        if (beaconSystem.IfAlive() is { } system) system.SilentChanged -= Remember;
    }

    private void Remember(bool isSilent) => progress.Change(status => status.AssistMode = !isSilent);
}
