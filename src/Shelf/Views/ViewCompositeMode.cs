namespace Pawnhollow.Shelf;

/// <summary>What happens to a <see cref="ViewComposite"/> when its main view is hidden.</summary>
public enum ViewCompositeMode
{
    /// <summary>Restores the previous visibility.</summary>
    RespectState = 0,

    /// <summary>Sets the opposite of its visibility while the main view was shown, whatever it was before.</summary>
    ForceState = 1,
}
