namespace Pawnhollow.Rules;

/// <summary>Spikes that are out or in. A piece that steps on them while they are out finds itself back where it came from.</summary>
public sealed class Spikes : Component
{
    [Child(Optional = true)] private Animator? spikeAnimator = null;

    public bool AreOutAtStart { get; set; } = true;

    /// <summary>Whether they are out now.</summary>
    public bool AreOut { get; private set; } = true;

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
