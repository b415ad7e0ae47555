namespace Pawnhollow.Shelf;

/// <summary>Base class of components whose object exists only for the screen reader. Deactivates the object on devices without one.</summary>
public abstract class ScreenReaderComponent : Component
{
    [Inject(Optional = true)] private readonly AccessibilityManager? accessibility = null;

    protected override void OnStarted()
    {
        if (accessibility is null or { UseStub: true }) GameObject.Active = false;
    }
}
