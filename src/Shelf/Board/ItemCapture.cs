namespace Pawnhollow.Shelf;

/// <summary>
/// Placeholder for rules that capture items on a board. Has the methods of a <see cref="BoardRuler"/>, but they only wait.
/// </summary>
public sealed class ItemCapture : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>Only waits. Leaves all taps in <see cref="BoardController.Moves"/>, so that other code can handle them.</summary>
    public async Task Play(BoardController controller) => await Frame();

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
