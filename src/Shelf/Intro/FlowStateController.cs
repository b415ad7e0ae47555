namespace Pawnhollow.Shelf;

/// <summary>Base class for a flow screen that creates its view when the flow first reaches it.</summary>
/// <param name="viewTemplate">Creates a view that is invisible at first, on its own object.</param>
public abstract class FlowStateController<TView>(Func<TView> viewTemplate) : Component, IRunnable where TView : View
{
    /// <summary>Duration of the view's show animation, in seconds.</summary>
    public double Intro { get; init; } = 0.5;

    /// <summary>Duration of the view's hide animation, in seconds.</summary>
    public double Outro { get; init; } = 0.5;

    protected TView View { get; private set; } = null!;

    public abstract Task Run(ITriggerHandler handler);

    protected override void OnCreated()
    {
        View = viewTemplate();
        GameObject.Add(View.GameObject);
    }
}
