namespace Pawnhollow.Shelf;

/// <summary>Lets a view be heard each time it is told to come or to go, also when it is there already.</summary>
public sealed class ViewAudioHandler : Component, IViewHandler
{
    public Sound? VisibleAudio { get; init; }

    public Sound? InvisibleAudio { get; init; }

    /// <summary>The others who take part need not wait for the sound.</summary>
    public Task SetVisibleAnimation(bool visible)
    {
        if ((visible ? VisibleAudio : InvisibleAudio) is { } sound) Game.Sounds.Play(sound);
        return Task.CompletedTask;
    }
}
