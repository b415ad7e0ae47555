using System.Runtime.CompilerServices;

namespace Pawnhollow.Shelf;

/// <summary>Streams changes of the synchronisation state.</summary>
/// <example><code>await foreach (var state in synchronizer.GetStateStream(token)) Show(state);</code></example>
public static class SynchronizerExtensions
{
    public static IAsyncEnumerable<SynchronizationState> GetStateStream(this ISynchronizer synchronizer, CancellationToken token = default) =>
        Follow(() => synchronizer.State, token);

    /// <summary>Streams the state of the profile that is furthest behind.</summary>
    public static IAsyncEnumerable<SynchronizationState> GetStateStream(this ProfileSynchronizerManager synchronizers, CancellationToken token = default) =>
        Follow(() => synchronizers.State, token);

    /// <summary>Checks once per frame. A change that is reverted within a frame is not reported.</summary>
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
