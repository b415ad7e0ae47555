using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Pawnhollow.Family;

/// <summary>Writes 16-bit PCM WAV files.</summary>
public static class WavWriter
{
    private const int HeaderSize = 44;
    private const int SampleSize = sizeof(short);
    private const string Ending = ".wav";

    /// <summary>Maximum length in seconds. Longer music would only fill the disk.</summary>
    private const int Longest = 300;

    private const int MaxSampleRate = 192_000;

    /// <summary>Adds the extension if it is missing.</summary>
    public static string NameOf(string name) => name.EndsWith(Ending, StringComparison.OrdinalIgnoreCase) ? name : name + Ending;

    /// <summary>Converts a sound from another format. Throws if it can't be read.</summary>
    public static void Write(Stream file, byte[] sound)
    {
        using var clip = SoundReader.Open(new MemoryStream(sound));
        Write(file, clip);
    }

    /// <summary>Writes the remaining samples of the clip to an empty file.</summary>
    public static void Write(Stream file, SoundReader clip)
    {
        if (clip is not { Channels: 1 or 2, Rate: <= MaxSampleRate })
            throw new FormatException(
                $"The sound has {clip.Channels} channels and {clip.Rate} samples per second. Only one or two channels and at most {MaxSampleRate} samples per second are supported.");
        Span<byte> header = stackalloc byte[HeaderSize];
        file.Write(header);
        var size = WriteSamples(file, clip);
        var frame = clip.Channels * SampleSize;
        "RIFF"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header[4..], HeaderSize - 8 + size);
        "WAVEfmt "u8.CopyTo(header[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(header[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(header[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(header[22..], (short)clip.Channels);
        BinaryPrimitives.WriteInt32LittleEndian(header[24..], clip.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(header[28..], clip.Rate * frame);
        BinaryPrimitives.WriteInt16LittleEndian(header[32..], (short)frame);
        BinaryPrimitives.WriteInt16LittleEndian(header[34..], SampleSize * 8);
        "data"u8.CopyTo(header[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(header[40..], size);
        file.Position = 0;
        file.Write(header);
    }

    private static int WriteSamples(Stream file, SoundReader clip)
    {
        var (size, longest) = (0, Longest * clip.Rate * clip.Channels * SampleSize);
        var samples = new float[clip.Rate * clip.Channels];
        var written = new short[samples.Length];
        while (clip.Read(samples) is > 0 and var count)
        {
            for (var i = 0; i < count; i++) written[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
            file.Write(MemoryMarshal.AsBytes(written.AsSpan(0, count)));
            size += count * SampleSize;
            if (size > longest) throw new FormatException($"The sound takes more than {Longest} seconds.");
        }
        return size;
    }
}
