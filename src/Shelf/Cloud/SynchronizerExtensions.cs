using System.Runtime.CompilerServices;

namespace Pawnhollow.Shelf;

/// <summary>Tells how far children are in line with the cloud, one change after the other, for as long as somebody asks for the next.</summary>
/// <example><code>await foreach (var state in synchronizer.GetStateStream(token)) Show(state);</code></example>
public static class SynchronizerExtensions
{
    public static IAsyncEnumerable<SynchronizationState> GetStateStream(this ISynchronizer synchronizer, CancellationToken token = default) =>
        Follow(() => synchronizer.State, token);

    /// <summary>That of the child who is furthest behind.</summary>
    public static IAsyncEnumerable<SynchronizationState> GetStateStream(this ProfileSynchronizerManager synchronizers, CancellationToken token = default) =>
        Follow(() => synchronizers.State, token);

    /// <summary>Looks once in a frame. What is undone within it is not told.</summary>
    private static async IAsyncEnumerable<SynchronizationState> Follow(
        Func<SynchronizationState> find, [EnumeratorCancellation] CancellationToken token)
    {
        for (var last = find(); ;)
        {
            await Until(() => find() != last, token);
            yield return last = find();
        }
    }
}
