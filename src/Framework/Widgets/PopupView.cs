namespace Pawnhollow.Framework;

/// <summary>Asks something that is answered with yes or no. Its buttons call <see cref="Validate"/> and <see cref="Close"/>.</summary>
public sealed class PopupView : View
{
    private readonly Handlers declined = new();
    private readonly Handlers validated = new();

    public PopupView() => InvisibleOnStart = true;

    public event Action Declined { add => declined.Add(value); remove => declined.Remove(value); }

    public event Action Validated { add => validated.Add(value); remove => validated.Remove(value); }

    /// <summary>The answer is no. Whoever asked lets it go.</summary>
    public void Close() => declined.Raise();

    /// <summary>The answer is yes.</summary>
    public void Validate() => validated.Raise();
}
