/*
 * Pipes a sound as WAV data into an ffmpeg process, which must be on the path, and throws if that
 * process reports failure.
 */
using System.Diagnostics;

namespace Pawnhollow.Sound;

/// <summary>Writes Ogg Vorbis files with ffmpeg.</summary>
internal static class OggFile
{
    public static void Write(Stereo sound, string path, int quality)
    {
        string[] arguments = ["-v", "error", "-y", "-i", "pipe:0", "-map_metadata", "-1", "-fflags", "+bitexact", "-flags:a", "+bitexact",
            "-c:a", "libvorbis", "-q:a", $"{quality}", path];
        using var encoder = Process.Start(new ProcessStartInfo("ffmpeg", arguments) { RedirectStandardInput = true })!;
        // This also closes the pipe, which tells ffmpeg that the input is complete; otherwise the
        // wait below would not end.
        WaveFile.Write(sound, encoder.StandardInput.BaseStream);
        encoder.WaitForExit();
        if (encoder.ExitCode != 0) throw new IOException($"ffmpeg could not write {path}; it ended with {encoder.ExitCode}");
    }
}
