/*
 * Measures energy in a frequency band by cutting each side into overlapping windows and
 * transforming each one. Energy sums squared magnitudes without scaling them, so its results are
 * useful as ratios, which is how Sharpness and ScoreRules use them. One buffer serves all windows:
 * Transform overwrites it and Energy refills it.
 */
using System.Numerics;

namespace Pawnhollow.Sound;

/// <summary>Measures how the energy of a sound is spread over the frequencies.</summary>
internal static class Spectrum
{
    /// <summary>
    /// Must be a power of two, because Transform halves its way through the values.
    /// </summary>
    private const int Size = 4096;

    public static double Energy(Stereo sound, double fromHertz, double toHertz)
    {
        double energy = 0;
        var window = new Complex[Size];
        // Windows overlap by half and begin half a window early, so that the first samples also
        // get full weight from the sum of two fading windows.
        foreach (var side in sound.Sides)
            for (var start = -Size / 2; start < side.Length; start += Size / 2)
            {
                for (var i = 0; i < Size; i++)
                {
                    var at = start + i;
                    window[i] = at < 0 || at >= side.Length ? 0 : side[at] * (0.5 - 0.5 * Math.Cos(2 * Math.PI * (i + 0.5) / Size));
                }
                Transform(window);
                // Skips 0, the constant offset, and the upper half, which mirrors the lower one
                // for real input.
                for (var k = 1; k < Size / 2; k++)
                {
                    var hertz = (double)k * Signal.Rate / Size;
                    if (hertz < fromHertz || hertz >= toHertz) continue;
                    energy += window[k].Real * window[k].Real + window[k].Imaginary * window[k].Imaginary;
                }
            }
        return energy;
    }

    /// <summary>Returns the share of the energy above 5 kHz, in percent, which makes a sound sharp.</summary>
    public static double Sharpness(Stereo sound) => 100 * Energy(sound, 5000, Signal.Rate) / (Energy(sound, 0, Signal.Rate) + 1e-12);

    /// <summary>Fast Fourier transform, in place.</summary>
    private static void Transform(Complex[] values)
    {
        // Puts each value at the index with its bits reversed, as the merging below expects: with
        // 12 bits, 1 swaps with 2048. Each pair is swapped once, when the other index is larger.
        var bits = BitOperations.Log2((uint)values.Length);
        for (var i = 0; i < values.Length; i++)
        {
            var other = 0;
            for (var bit = 0; bit < bits; bit++) other |= (i >> bit & 1) << (bits - 1 - bit);
            if (other > i) (values[i], values[other]) = (values[other], values[i]);
        }
        // Merges neighbouring transforms of length half into one of twice the length, until one is
        // left.
        for (var half = 1; half < values.Length; half *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.PI / half);
            for (var start = 0; start < values.Length; start += 2 * half)
            {
                Complex angle = 1;
                for (var k = start; k < start + half; k++, angle *= turn)
                {
                    var odd = angle * values[k + half];
                    values[k + half] = values[k] - odd;
                    values[k] += odd;
                }
            }
        }
    }
}
