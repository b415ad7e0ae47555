namespace Pawnhollow.Shelf;

/// <summary>
/// Forwards the clicks of the button on its object to another touch area. So the screen reader can also use what is not a control, such as
/// a picture.
/// </summary>
public sealed class ClickForwarder(TouchArea target) : ScreenReaderComponent
{
    [Self] private readonly Button button = null!;

    /// <summary>Sends a press and a release instead of a click.</summary>
    public bool SendsPress { get; init; }

    protected override void OnStarted()
    {
        if (target.GameObject == GameObject) throw new InvalidOperationException("The target must be on a different object.");
        base.OnStarted();
        button.Clicked += Forward;
    }

    protected override void OnDestroyed() => button.Clicked -= Forward;

    private void Forward()
    {
        if (!target.IsActive) return;
        if (SendsPress) target.PressAndRelease();
        else target.Click();
    }
}
