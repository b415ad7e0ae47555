namespace Pawnhollow.Sound;

internal sealed class Stereo(int length)
{
    public float[] Left { get; } = new float[length];

    public float[] Right { get; } = new float[length];

    public int Length => Left.Length;

    public double Seconds => (double)Length / Signal.Rate;

    public float[][] Sides => [Left, Right];

    public double Peak => Sides.Max(side => side.Max(MathF.Abs));

    /// <summary>
    /// Mixes in a sound at a stereo position from left (-1) to right (1). In a loop, samples beyond the end continue at the start.
    /// </summary>
    public void Add(float[] sound, int at, double place, bool loops = false)
    {
        var angle = (place * 0.6 + 1) * Math.PI / 4;
        float left = (float)(Math.Cos(angle) * 1.414), right = (float)(Math.Sin(angle) * 1.414);
        for (var i = 0; i < sound.Length; i++)
        {
            var to = at + i;
            if (loops) to = (to % Length + Length) % Length;
            else if (to >= Length) break;
            Left[to] += sound[i] * left;
            Right[to] += sound[i] * right;
        }
    }
}
