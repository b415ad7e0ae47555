namespace Pawnhollow.Shelf;

/// <summary>
/// A place for rules by which things would be caught on a board. Until somebody writes them its steps, which are those of a ruler, only take
/// their time.
/// </summary>
public sealed class ItemCapture : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>It leaves all taps to others.</summary>
    public async Task Play(BoardController controller) => await Frame();

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
