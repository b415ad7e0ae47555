namespace Pawnhollow.Tests;

/// <summary>The first chapter, played by taps.</summary>
public sealed class BeachTests : IDisposable
{
    private readonly BeachPlayer child = new();

    private TestGame Game => child.Game;

    public void Dispose() => child.Dispose();

    [Fact]
    public void The_whole_chapter_is_played_from_the_first_step_to_the_closed_gate()
    {
        for (var board = 1; board <= BeachPlayer.Boards.Count; board++)
        {
            Game.Wait(1);
            Game.Save($"beach-{board}");
            BeachPlayer.Boards[board - 1](child);
        }
        Game.Wait(1);
        Game.Save("beach-9-end");
        Game.ExpectNoFailures();
    }
}
