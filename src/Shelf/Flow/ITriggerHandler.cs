namespace Pawnhollow.Shelf;

/// <summary>Takes the wish of a screen where to go next.</summary>
public interface ITriggerHandler
{
    /// <summary>Names the link that the flow follows when the screen has ended.</summary>
    string TriggerRequested { get; set; }
}
