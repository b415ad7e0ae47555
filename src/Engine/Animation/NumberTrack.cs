/*
 * On looks up the target once; the action it returns only evaluates the curve and sets the number.
 */
namespace Pawnhollow.Engine;

/// <summary>A number that travels along keys.</summary>
internal sealed class NumberTrack<T>(string path, Func<T, float> get, Action<T, float> set, ClipKey[] keys) : Track where T : class
{
    internal override Action<float> On(Thing root)
    {
        var target = Find<T>(root, path);
        // Reads the number before the returned action can overwrite it.
        var curve = new Curve(keys, get(target));
        return time => set(target, curve.At(time));
    }
}
