namespace Pawnhollow.Shelf;

/// <summary>Placeholder for rules that capture items on a board. Its methods have the steps of a ruler, but only wait.</summary>
public sealed class ItemCapture : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>Leaves all taps in the queue.</summary>
    public async Task Play(BoardController controller) => await Frame();

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
