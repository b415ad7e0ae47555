namespace Pawnhollow.Shelf;

/// <summary>Receives the trigger that a screen requests.</summary>
public interface ITriggerHandler
{
    /// <summary>The trigger of the link that the flow follows when the screen has ended.</summary>
    string TriggerRequested { get; set; }
}
