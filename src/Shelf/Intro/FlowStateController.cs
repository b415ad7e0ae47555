namespace Pawnhollow.Shelf;

/// <summary>A screen of a flow that makes what one sees of it when the flow first gets there.</summary>
/// <param name="viewTemplate">Makes a view that is not seen at its start, on an object of its own.</param>
public abstract class FlowStateController<TView>(Func<TView> viewTemplate) : Component, IRunnable where TView : View
{
    /// <summary>Seconds in which the view comes.</summary>
    public double Intro { get; init; } = 0.5;

    /// <summary>Seconds in which it goes.</summary>
    public double Outro { get; init; } = 0.5;

    protected TView View { get; private set; } = null!;

    public abstract Task Run(ITriggerHandler handler);

    protected override void OnCreated()
    {
        View = viewTemplate();
        GameObject.Add(View.GameObject);
    }
}
