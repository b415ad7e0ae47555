using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The last chapter, played by taps: what its creatures do when somebody plays badly, and what there is for the curious.</summary>
public sealed class CastleTests : IDisposable
{
    private readonly ChapterPlayer child = Guidebook.Castle.Open();

    private TestGame Game => child.Game;

    public void Dispose()
    {
        Game.ExpectNoFailures();
        child.Dispose();
    }
}
