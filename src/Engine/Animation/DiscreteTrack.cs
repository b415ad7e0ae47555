/*
 * Looks up its target once per root, then returns a function of time that sets a value only when a
 * different change becomes current.
 */
namespace Pawnhollow.Engine;

/// <summary>Animates a value that changes in steps, without interpolation.</summary>
internal sealed class DiscreteTrack<T, TValue>(string path, Action<T, TValue> set, (float Time, TValue Value)[] changes) : Track
    where T : class
{
    internal override Action<float> On(GameObject root)
    {
        var target = Find<T>(root, path);
        var last = -1;
        return time =>
        {
            // Takes the last match in array order, so changes must be sorted by time.
            var now = Array.FindLastIndex(changes, change => change.Time <= time);
            if (now == last) return;
            last = now;
            if (now >= 0) set(target, changes[now].Value);
        };
    }
}
