/*
 * Finds the target once per On call and returns an action that writes the curve's value for a
 * given time.
 */
namespace Pawnhollow.Engine;

/// <summary>Animates a number by interpolating between keyframes.</summary>
internal sealed class FloatTrack<T>(string path, Func<T, float> get, Action<T, float> set, Keyframe[] keys) : Track where T : class
{
    internal override Action<float> On(GameObject root)
    {
        var target = Find<T>(root, path);
        // The current value becomes the start if the first keyframe is after 0.
        var keyframeCurve = new KeyframeCurve(keys, get(target));
        return time => set(target, keyframeCurve.At(time));
    }
}
