namespace Pawnhollow.Shelf;

/// <summary>What happens to a view when the view that changed it is hidden.</summary>
public enum ViewCompositeMode
{
    /// <summary>Restores the previous visibility.</summary>
    RespectState = 0,

    /// <summary>Sets the opposite of the visibility that the view had meanwhile, whatever it was before.</summary>
    ForceState = 1,
}
