namespace Pawnhollow.Shelf;

/// <summary>How a page that was opened from the game has ended.</summary>
public enum BrowserDialogResult
{
    ClosedByUser,
}
