namespace Pawnhollow.Shelf;

/// <summary>
/// Toggle icon with which the player turns hints on and off. The code that shows hints must subscribe to <see cref="HintsToggled"/>.
/// </summary>
/// <param name="activated">Name of the picture while hints are on.</param>
/// <param name="unActivated">Name of the picture while hints are off.</param>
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
