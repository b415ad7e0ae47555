using SkiaSharp;

namespace Pawnhollow.Engine;

internal static class GpuExtensions
{
    /// <summary>The card that paints what is drawn here, or that will paint what is only noted. Null where the processor does it.</summary>
    public static GRRecordingContext? Card(this SKCanvas canvas) => canvas is DisplayList displayList ? displayList.Card : canvas.Context;

    /// <summary>
    /// Waits until the card has painted all that it was told. To be called before and after painting what will be looked at in many frames: a
    /// driver without a card keeps a hold on what it has painted in one go with something else, and later stops all its work whenever that is
    /// looked at.
    /// </summary>
    public static void Finish(this GRRecordingContext card) => (card as GRContext)?.Flush(true, true);
}
