namespace Pawnhollow.Shelf;

public static class TransitionerExtensions
{
    /// <summary>Covers the screen until the returned object is disposed.</summary>
    /// <example><code>
    /// await using (await transitioner.Transition()) await Synchronise();
    /// </code></example>
    public static async Task<IAsyncDisposable> Transition(this ITransitioner self, CancellationToken token = default)
    {
        await self.Cover(token);
        return new Covered(self);
    }

    /// <summary>Covers the screen, runs the work and uncovers the screen, even if the work fails.</summary>
    public static async Task Transition(this ITransitioner self, Func<CancellationToken, Task> task, CancellationToken token = default)
    {
        await using (await self.Transition(token)) await task(token);
    }

    /// <summary>Uncovers the screen. If the outro fails, disposes the cover so that the screen does not stay covered.</summary>
    internal static async Task Uncover(this ITransitioner self)
    {
        try
        {
            await self.Outro();
        }
        catch
        {
            self.Dispose();
            throw;
        }
    }

    private static async Task Cover(this ITransitioner self, CancellationToken token)
    {
        try
        {
            await self.Intro(token);
        }
        catch
        {
            await self.Uncover();
            throw;
        }
    }

    private sealed class Covered(ITransitioner transitioner) : IAsyncDisposable
    {
        public async ValueTask DisposeAsync() => await transitioner.Uncover();
    }
}
