namespace Pawnhollow.Shelf;

/// <summary>Lets a view be heard when it comes or goes.</summary>
public sealed class ViewAudioTrigger : Component
{
    [Self] private readonly View view = null!;
    [Self] private readonly AudioTrigger audioTrigger = null!;

    private bool isFirst = true;

    public AudioEvent? OnVisible { get; init; }

    public AudioEvent? OnInvisible { get; init; }

    /// <summary>Whether the first change is silent: that is the one with which the view starts.</summary>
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
