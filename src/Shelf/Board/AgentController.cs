namespace Pawnhollow.Shelf;

/// <summary>The same as <see cref="ItemCapture"/> for somebody who would walk about a board by himself.</summary>
public sealed class AgentController : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>It leaves all taps to others.</summary>
    public async Task Play(BoardController controller) => await Seconds(1);

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
