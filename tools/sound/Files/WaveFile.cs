/*
 * Writes a 44-byte header and then left and right samples in turn, with all sizes computed
 * beforehand, so the stream need not support seeking.
 */
namespace Pawnhollow.Sound;

/// <summary>Writes a sound as a 16-bit WAV file, for the encoder or for listening.</summary>
internal static class WaveFile
{
    public static void Write(Stereo sound, Stream stream)
    {
        // Disposing the writer flushes the buffer and closes the caller's stream too.
        using var writer = new BinaryWriter(new BufferedStream(stream, 1 << 16));
        writer.Write("RIFF"u8);
        // Counts the bytes after this field: 100 samples per side give 36 + 400.
        writer.Write(36 + sound.Length * 4);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(Signal.Rate);
        writer.Write(Signal.Rate * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(sound.Length * 4);
        for (var i = 0; i < sound.Length; i++)
        {
            writer.Write(Sample(sound.Left[i]));
            writer.Write(Sample(sound.Right[i]));
        }
    }

    /// <summary>
    /// Without the clamp, louder values would not fit a short.
    /// </summary>
    private static short Sample(float value) => (short)Math.Round(Math.Clamp(value, -1, 1) * 32767);
}
