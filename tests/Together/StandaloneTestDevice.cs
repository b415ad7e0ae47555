/*
 * Runs the standalone game on a temporary folder that outlives restarts: every new game gets the
 * same one, and only Dispose deletes it.
 */
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The standalone game, without any services.</summary>
public sealed class StandaloneTestDevice : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public StandaloneTestDevice() => SwitchOn();

    public TestGame Game { get; private set; } = null!;

    public void Restart()
    {
        // The old game must end before its successor starts on the same folder.
        Game.Dispose();
        SwitchOn();
    }

    public void Dispose()
    {
        Game.Dispose();
        Directory.Delete(folder, true);
    }

    private void SwitchOn()
    {
        Game = new TestGame(folder, AllContent.Install);
        Game.Load(nameof(Title));
        _ = new ChapterDriver(Game);
    }
}
