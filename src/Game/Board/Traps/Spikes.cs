namespace Pawnhollow;

/// <summary>Spikes that are out or in. Whoever steps on them while they are out finds itself back where it came from.</summary>
public sealed class Spikes : Component
{
    [Child(Optional = true)] private Animator? spikeAnimator = null;

    public bool SpikeIsOutOnStart { get; set; } = true;

    /// <summary>Whether they are out now.</summary>
    public bool PeakIsOut { get; private set; } = true;

    public void SetState(bool isOut)
    {
        if (isOut != PeakIsOut) Show(isOut);
    }

    public void Toggle() => Show(!PeakIsOut);

    protected override void Started() => Show(SpikeIsOutOnStart);

    private void Show(bool isOut)
    {
        PeakIsOut = isOut;
        spikeAnimator?.Trigger(isOut ? "Open" : "Close");
    }
}
