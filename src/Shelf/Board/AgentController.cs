namespace Pawnhollow.Shelf;

/// <summary>Placeholder, like <see cref="ItemCapture"/>, for an agent that walks about a board on its own.</summary>
public sealed class AgentController : Component
{
    public async Task SetUp(BoardController controller) => await Seconds(1);

    /// <summary>Leaves all taps in the queue.</summary>
    public async Task Play(BoardController controller) => await Seconds(1);

    public async Task SetDown(BoardController controller) => await Seconds(1);
}
