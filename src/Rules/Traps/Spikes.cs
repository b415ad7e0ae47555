namespace Pawnhollow.Rules;

/// <summary>Spikes that are extended or retracted. A piece that stops on extended ones is sent back to where it came from.</summary>
public sealed class Spikes : Component
{
    [Child(Optional = true)] private Animator? spikeAnimator = null;

    public bool AreOutAtStart { get; init; } = true;

    public bool AreOut { get; private set; } = true;

    /// <summary>Extends or retracts the spikes. Does nothing if they are in that state already.</summary>
    public void SetState(bool isOut)
    {
        if (isOut != AreOut) Show(isOut);
    }

    public void Toggle() => Show(!AreOut);

    protected override void OnStarted() => Show(AreOutAtStart);

    private void Show(bool isOut)
    {
        AreOut = isOut;
        spikeAnimator?.Trigger(isOut ? "Open" : "Close");
    }
}
