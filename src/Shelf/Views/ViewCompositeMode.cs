namespace Pawnhollow.Shelf;

/// <summary>What becomes of a view when the one that changed it has gone.</summary>
public enum ViewCompositeMode
{
    /// <summary>It is as it was before.</summary>
    RespectState = 0,

    /// <summary>It is the other way round, whatever it was.</summary>
    ForceState = 1,
}
