using System.Runtime.InteropServices;
using Pawnhollow.Desktop;
using SDL;

namespace Pawnhollow.Tests;

/// <summary>Records the audio output to a file instead of a sound card, in real time.</summary>
[Collection(NonParallelCollection.Name)]
public sealed class SdlAudioOutputTests : IDisposable
{
    private const int Rate = 44100;

    private readonly string recording = Path.GetTempFileName();

    public SdlAudioOutputTests()
    {
        // Override the environment variable SDL_AUDIODRIVER, which a developer may have set to mute the game.
        SDL3.SDL_SetHintWithPriority(SDL3.SDL_HINT_AUDIO_DRIVER, "disk", SDL_HintPriority.SDL_HINT_OVERRIDE);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DISK_OUTPUT_FILE, recording);
    }

    public void Dispose() => File.Delete(recording);

    /// <summary>A sudden change of volume at the start or end of music is heard as a click.</summary>
    [Fact]
    public void Stopped_music_fades_out_without_click()
    {
        var tone = new Sound("a tone", () => new MemoryStream(Tone(220, Rate)));
        using (var speakers = SdlAudioOutput.Find(new Log(), logsReason: true)!)
        {
            // Stop at different phases of the wave.
            for (var i = 0; i < 6; i++)
            {
                var music = speakers.Play(tone, 1, 0, loop: true, from: 0.1 * i);
                Thread.Sleep(150 + 7 * i);
                music.Stop(i % 2 == 0 ? Sound.ShortFade : 0.1);
                Thread.Sleep(150);
            }
        }
        var heard = MemoryMarshal.Cast<byte, short>(File.ReadAllBytes(recording)).ToArray().Where((_, i) => i % 2 == 0).Select(one => one / 32768f).ToArray();
        var loudest = heard.Max(MathF.Abs);
        Assert.InRange(loudest, 0.1f, 1);
        var steps = Enumerable.Range(1, heard.Length - 2).Select(i => MathF.Abs(heard[i + 1] - 2 * heard[i] + heard[i - 1]) / loudest).ToArray();
        Assert.True(steps.Max() < 0.02f, $"A step of {steps.Max():P1} of the loudest moment, after {Array.IndexOf(steps, steps.Max()) / (float)Rate:F3} s");
    }

    /// <summary>Disposing the output must not wait for sounds that are still queued, or it would block the game's exit.</summary>
    [Fact]
    public async Task Sound_stopped_before_it_is_heard_does_not_block_Dispose()
    {
        var tone = new Sound("a tone", () => new MemoryStream(Tone(220, Rate)));
        var log = new Log();
        var failures = new List<string>();
        log.Written += entry =>
        {
            if (entry.IsFailure) failures.Add(entry.Message);
        };
        var speakers = SdlAudioOutput.Find(log, logsReason: true)!;
        for (var i = 0; i < 300; i++)
        {
            var sound = speakers.Play(tone, 1, 0, loop: true, from: 0);
            Thread.SpinWait(40 * i);
            sound.Stop();
        }
        await Task.Run(speakers.Dispose).WaitAsync(TimeSpan.FromSeconds(60));
        Assert.Empty(failures);
    }

    /// <summary>A tone of one second as a WAV file.</summary>
    private static byte[] Tone(double pitch, int rate)
    {
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(36 + 2 * rate);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(rate);
        writer.Write(2 * rate);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(2 * rate);
        for (var i = 0; i < rate; i++) writer.Write((short)(16000 * Math.Sin(2 * Math.PI * pitch * i / rate)));
        return file.ToArray();
    }
}
