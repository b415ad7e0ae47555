namespace Pawnhollow.Shelf;

/// <summary>Placeholder, like <see cref="ItemCapture"/>, for an agent that walks about a board on its own.</summary>
public sealed class AgentController : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>Only waits. Leaves all taps in <see cref="BoardController.Moves"/>, so that other code can handle them.</summary>
    public async Task Play(BoardController controller) => await Seconds(1);

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
