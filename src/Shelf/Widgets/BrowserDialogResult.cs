/*
 * BrowserDialog closes with this one value, so callers learn only that it closed.
 */
namespace Pawnhollow.Shelf;

public enum BrowserDialogResult
{
    ClosedByUser,
}
