namespace Pawnhollow.Shelf;

/// <summary>The logic of a flow screen while it is shown.</summary>
public interface IRunnable
{
    /// <summary>Completes when the user has finished with the screen. Must set the handler's trigger before that.</summary>
    Task Run(ITriggerHandler handler);
}
