namespace Pawnhollow.Shelf;

/// <summary>A sign by which the child says whether it wants hints. Whoever gives them listens to it.</summary>
/// <param name="activated">Its picture while the child wants them, by its name.</param>
/// <param name="unActivated">Its picture while it doesn't.</param>
public sealed class LeaderHints(string activated, string unActivated) : Component
{
    [Self] private readonly Image image = null!;

    public bool HintsActivated { get; private set; }

    public event Action<bool>? HintsToggled;

    public void Toggle()
    {
        HintsActivated = !HintsActivated;
        image.Picture = Game.Content.Get<Picture>(HintsActivated ? activated : unActivated);
        HintsToggled.Raise(HintsActivated);
    }
}
