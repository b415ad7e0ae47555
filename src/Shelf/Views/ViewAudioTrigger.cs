namespace Pawnhollow.Shelf;

/// <summary>Plays a sound when its view is shown or hidden.</summary>
public sealed class ViewAudioTrigger : Component
{
    [Self] private readonly View view = null!;
    [Self] private readonly AudioTrigger audioTrigger = null!;

    private bool isFirst = true;

    public AudioEvent? OnVisible { get; init; }

    public AudioEvent? OnInvisible { get; init; }

    /// <summary>Skips the first change, which sets the initial state of the view.</summary>
    public bool IgnoreFirst { get; init; } = true;

    protected override void OnCreated() => view.VisibleAnimated += Play;

    protected override void OnDestroyed() => view.VisibleAnimated -= Play;

    private void Play(bool visible)
    {
        var isSilent = isFirst && IgnoreFirst;
        isFirst = false;
        if (!isSilent && (visible ? OnVisible : OnInvisible) is { } sound) audioTrigger.Trigger(sound);
    }
}
