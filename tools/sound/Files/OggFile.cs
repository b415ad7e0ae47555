using System.Diagnostics;
using NVorbis;

namespace Pawnhollow.Sound;

/// <summary>Writes Ogg Vorbis files with ffmpeg, and reads them with the decoder that the game uses.</summary>
internal static class OggFile
{
    public static void Write(Stereo sound, string path, int quality)
    {
        string[] arguments = ["-v", "error", "-y", "-i", "pipe:0", "-map_metadata", "-1", "-fflags", "+bitexact", "-flags:a", "+bitexact",
            "-c:a", "libvorbis", "-q:a", $"{quality}", path];
        using var encoder = Process.Start(new ProcessStartInfo("ffmpeg", arguments) { RedirectStandardInput = true })!;
        WaveFile.Write(sound, encoder.StandardInput.BaseStream);
        encoder.WaitForExit();
        if (encoder.ExitCode != 0) throw new IOException($"ffmpeg could not write {path}; it ended with {encoder.ExitCode}");
    }

    public static Stereo Read(string path)
    {
        using var reader = new VorbisReader(path);
        var sound = new Stereo((int)reader.TotalSamples);
        var buffer = new float[2 * Signal.Rate];
        var at = 0;
        while (reader.ReadSamples(buffer, 0, buffer.Length) is > 0 and int count)
            for (var i = 0; i < count; i += 2, at++)
            {
                sound.Left[at] = buffer[i];
                sound.Right[at] = buffer[i + 1];
            }
        if (at != sound.Length) throw new InvalidDataException($"{path} says {sound.Length} samples and has {at}");
        return sound;
    }
}
