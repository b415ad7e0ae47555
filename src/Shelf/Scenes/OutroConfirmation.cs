namespace Pawnhollow.Shelf;

/// <summary>Raises an event when the user dismisses the transition screen on the same object.</summary>
public sealed class OutroConfirmation : Component
{
    [Self] private readonly TransitionScreen screen = null!;

    public event Action? Confirmed;

    protected override void OnStarted() => _ = Run(async () =>
    {
        await Until(() => screen.OutroUserConfirmed);
        Confirmed.Raise();
    });
}
