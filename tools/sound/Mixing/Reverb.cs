namespace Pawnhollow.Sound;

/// <summary>
/// The reverb of a small, warm room, which all sounds share: a feedback network of eight delay lines. Also removes inaudibly low
/// frequencies and boosts high ones, so that sounds seem near.
/// </summary>
internal sealed class Reverb
{
    private const double FadeTime = 0.8;
    private const double Damping = 0.36;
    private const double TrebleBoost = 0.7;

    private readonly double[][] paths = [.. new[] { 1063, 1277, 1429, 1601, 1787, 1949, 2179, 2381 }.Select(length => new double[length])];
    private readonly double[] damped = new double[8];
    private readonly double[] outputs = new double[8];
    private readonly Equalizer left = new();
    private readonly Equalizer right = new();

    /// <summary>Adds reverb to a sound.</summary>
    /// <param name="dry">The sound without reverb.</param>
    /// <param name="amount">Loudness of the reverb.</param>
    /// <param name="warm">Number of samples from the end to process first, so that a loop starts with the reverb of its end.</param>
    public Stereo Play(Stereo dry, double amount, int warm)
    {
        var wet = new Stereo(dry.Length);
        for (var i = -warm; i < dry.Length; i++)
        {
            var at = i < 0 ? i + dry.Length : i;
            var (echoLeft, echoRight) = Echo(i + warm, dry.Left[at], dry.Right[at]);
            float nearLeft = left.Next(dry.Left[at] + amount * echoLeft), nearRight = right.Next(dry.Right[at] + amount * echoRight);
            if (i < 0) continue;
            wet.Left[i] = nearLeft;
            wet.Right[i] = nearRight;
        }
        return wet;
    }

    private (double Left, double Right) Echo(int time, double left, double right)
    {
        double sum = 0;
        for (var k = 0; k < 8; k++)
        {
            damped[k] += Damping * (paths[k][time % paths[k].Length] - damped[k]);
            outputs[k] = damped[k] * Math.Pow(0.001, paths[k].Length / (FadeTime * Signal.Rate));
            sum += outputs[k];
        }
        for (var k = 0; k < 8; k++) paths[k][time % paths[k].Length] = outputs[k] - sum / 4 + (k % 2 == 0 ? left : right);
        return (outputs[0] - outputs[2] + outputs[4] - outputs[6] + 0.4 * (outputs[1] - outputs[5]),
            outputs[1] - outputs[3] + outputs[5] - outputs[7] + 0.4 * (outputs[2] - outputs[6]));
    }

    private sealed class Equalizer
    {
        private static readonly double LowCut = Filter(35);
        private static readonly double HighCut = Filter(14000);
        private static readonly double Middle = Filter(2200);
        private double low;
        private double high;
        private double mid;

        public float Next(double now)
        {
            low += LowCut * (now - low);
            high += HighCut * (now - low - high);
            mid += Middle * (high - mid);
            return (float)(high + TrebleBoost * (high - mid));
        }

        private static double Filter(double hertz) => 1 - Math.Exp(-2 * Math.PI * hertz / Signal.Rate);
    }
}
