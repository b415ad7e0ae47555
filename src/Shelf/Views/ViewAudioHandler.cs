namespace Pawnhollow.Shelf;

/// <summary>Plays a sound on each request to show or hide its view, even if the view is in that state already.</summary>
public sealed class ViewAudioHandler : Component, IViewHandler
{
    public Sound? VisibleAudio { get; init; }

    public Sound? InvisibleAudio { get; init; }

    /// <summary>Completes at once, so that other handlers don't wait for the sound.</summary>
    public Task SetVisibleAnimation(bool visible)
    {
        if ((visible ? VisibleAudio : InvisibleAudio) is { } sound) Game.Sounds.Play(sound);
        return Task.CompletedTask;
    }
}
