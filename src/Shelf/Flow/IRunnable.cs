namespace Pawnhollow.Shelf;

/// <summary>What a screen of a flow does from its appearance to its end.</summary>
public interface IRunnable
{
    /// <summary>Ends when the child, or a parent, is done here. Before that it tells the handler where to go.</summary>
    Task Run(ITriggerHandler handler);
}
