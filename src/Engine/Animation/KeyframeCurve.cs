namespace Pawnhollow.Engine;

/// <summary>Interpolates a number between keyframes.</summary>
internal sealed class KeyframeCurve
{
    private readonly Keyframe[] keys;
    private readonly EasingFunction[] easings;

    /// <param name="keys">Keyframes in order of time.</param>
    /// <param name="rest">Value at time 0 if the first keyframe is later.</param>
    public KeyframeCurve(IEnumerable<Keyframe> keys, float rest)
    {
        this.keys = [.. keys];
        if (this.keys[0].Time > 0) this.keys = [new Keyframe(0, rest), .. this.keys];
        for (var i = 1; i < this.keys.Length; i++)
        {
            if (this.keys[i].Time < this.keys[i - 1].Time)
                throw new FormatException($"Keyframes must be in order of time, but {this.keys[i].Time} s follows {this.keys[i - 1].Time} s.");
        }
        easings = [.. this.keys.Select(keyframe => GetEasing(keyframe.Ease))];
    }

    public static EasingFunction GetEasing(Ease ease) => ease == Ease.SineInOut ? SineInOut : Interpolation.GetEasingFromEnum(ease);

    /// <summary>Sine easing without a stop halfway. <see cref="Ease.SineInOut"/> has one, with which a puppet would jerk.</summary>
    public static float SineInOut(float t, float b, float c, float d) => b + c * (1 - MathF.Cos(MathF.PI * t / d)) / 2;

    /// <summary>Returns the value at a time. Before the first and after the last keyframe, it is constant.</summary>
    public float At(float time)
    {
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == 0) return keys[0].Value;
        var before = keys[next - 1];
        if (next == keys.Length) return before.Value;
        var after = keys[next];
        return easings[next](time - before.Time, before.Value, after.Value - before.Value, after.Time - before.Time);
    }
}
