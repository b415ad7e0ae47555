namespace Pawnhollow.Tests;

public sealed class SoundTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("effects/knock", 22343)]
    [InlineData("tests/coin", 0.4 * 44100)]
    public void SoundReader_reads_whole_file_and_again_after_rewind(string name, double moments)
    {
        using var reader = game.Game.Sounds.Find(name)!.Read();
        // An MP3 file contains only whole frames, so its length is not exact.
        Assert.Equal(moments, reader.FrameCount, name.StartsWith("tests") ? 3000.0 : 0);
        Assert.Equal((44100, 2), (reader.Rate, reader.Channels));
        var first = All(reader);
        Assert.Equal(reader.FrameCount * 2, first.Count);
        Assert.InRange(first.Max(), 0.1, 1);
        reader.Rewind();
        Assert.Equal(first, All(reader));
    }

    [Theory]
    [InlineData("effects/knock.ogg")]
    [InlineData("tests/coin.mp3")]
    public void SoundReader_Dispose_closes_file(string name)
    {
        using var file = File.OpenRead(Path.Combine(game.Game.Settings.AssetsFolder, "sounds", name));
        SoundReader.Open(file).Dispose();
        Assert.False(file.CanRead);
    }

    [Fact]
    public void Wave_file_is_read_up_to_its_end()
    {
        float[] samples = [0, 0.5f, -0.5f, 0.25f, -1, 0.75f];
        using var reader = SoundReader.Open(new MemoryStream(Wave(samples)));
        Assert.Equal((3, 8000, 2), (reader.FrameCount, reader.Rate, reader.Channels));
        Assert.Equal(samples, All(reader));
        reader.Rewind();
        Assert.Equal(samples, All(reader));
    }

    [Fact]
    public void SoundSource_stops_with_its_object_and_restarts_with_it()
    {
        var source = new SoundSource("effects/knock") { Loop = true, PlaysFromStart = true, Volume = 0.5f };
        game.Add(source);
        game.Wait(2);
        Assert.True(source.IsPlaying);
        game.RunOnMainThread(() => source.PlayOnce(game.Game.Content.Get<Sound>("tests/coin"), 0.5f));
        source.Volume = 0.2f;
        Assert.Equal([0.2f, 0.1f], game.PlayedSounds.Select(playing => playing.Volume));
        game.RunOnMainThread(() => source.GameObject.Active = false);
        Assert.All(game.PlayedSounds, playing => Assert.True(playing.HasEnded));
        game.RunOnMainThread(() => source.GameObject.Active = true);
        Assert.True(source.IsPlaying);
        source.Name = "tests/coin";
        Assert.False(source.IsPlaying);
        source.Loop = false;
        source.Play();
        game.Wait(source.Length - 0.05);
        Assert.True(source.IsPlaying);
        game.Wait(0.1);
        Assert.False(source.IsPlaying);
        Assert.Equal(["effects/knock", "tests/coin", "effects/knock", "tests/coin"], game.PlayedSoundNames);
    }

    [Fact]
    public void Playing_music_continues_on_newly_connected_audio_output()
    {
        FakeAudioOutput? pluggedIn = null;
        var length = game.Game.Content.Get<Sound>("effects/knock").Length;
        using var monitor = new AudioOutputMonitor(game.Game, _ => pluggedIn);
        var music = new SoundSource("effects/knock") { Loop = true, PlaysFromStart = true };
        game.Add(music);
        Wait(5);
        var first = pluggedIn = new FakeAudioOutput(game.Game.Clock);
        Wait(2);
        var (name, from) = Assert.Single(first.Played);
        Assert.Equal("effects/knock", name);
        Assert.InRange(from, 0, length);
        game.Game.Sounds.Play("tests/coin");
        Assert.Equal("tests/coin", first.Played[^1].Name);

        first.IsConnected = false;
        pluggedIn = null;
        Wait(2);
        game.Game.Sounds.Play("tests/coin");
        Wait(1);
        Assert.True(music.IsPlaying);
        game.Game.SetSuspended(true);
        pluggedIn = new FakeAudioOutput(game.Game.Clock);
        Wait(2);
        Assert.True(pluggedIn.IsPaused);
        game.Game.SetSuspended(false);
        // The coin sound ended before the new output was plugged in.
        Assert.Equal("effects/knock", Assert.Single(pluggedIn.Played).Name);
        game.RunOnMainThread(() => music.GameObject.Active = false);
        Assert.False(music.IsPlaying);

        void Wait(double seconds)
        {
            for (var end = game.Game.Clock.RealTime + seconds; game.Game.Clock.RealTime < end; monitor.Poll()) game.Step();
        }
    }

    /// <summary>A creature may have snored hundreds of times while the window was minimised.</summary>
    [Fact]
    public void Sounds_of_minimised_game_are_not_heard_later()
    {
        var speakers = new FakeAudioOutput(game.Game.Clock);
        using var monitor = new AudioOutputMonitor(game.Game, _ => speakers);
        game.Game.SetSuspended(true);
        game.Game.Sounds.Play("tests/coin");
        game.Wait(2);
        var last = game.Game.Sounds.Play("effects/knock");
        game.Game.SetSuspended(false);
        Assert.Equal("effects/knock", Assert.Single(speakers.Played).Name);
        Assert.False(last.HasEnded || speakers.IsPaused);
    }

    [Fact]
    public void PlayAt_pans_sound_and_lowers_volume_out_of_view()
    {
        game.Add(new Camera());
        foreach (var x in new[] { 0, -8, 8, -24 }) game.Game.Sounds.PlayAt(new(x, 0), "knock");
        Assert.Equal([0, -0.5f, 0.5f, -0.5f], game.PlayedSounds.Select(playing => playing.Balance));
        Assert.Equal([1, 1, 1, 0.5f], game.PlayedSounds.Select(playing => playing.Volume));
    }

    [Theory]
    [InlineData("tests/nothing", "tests/nothing.ogg")]
    [InlineData("tests/broken", "tests/broken.ogg")]
    public void Missing_or_broken_sound_is_silent_and_logged_once(string name, string file)
    {
        Assert.True(game.Game.Sounds.Play(name).HasEnded);
        game.Game.Sounds.Play(name);
        Assert.Contains(file, Assert.Single(game.Failures));
    }

    private static List<float> All(SoundReader reader)
    {
        var (all, part) = (new List<float>(), new float[4000]);
        while (reader.Read(part) is > 0 and var read) all.AddRange(part.AsSpan(0, read));
        return all;
    }

    /// <summary>Returns an incomplete stereo file with a further chunk. Its header declares more samples than it holds.</summary>
    private static byte[] Wave(float[] samples)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF\0\0\0\0WAVELIST"u8);
        writer.Write(3);
        writer.Write("odd\0fmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(8000);
        writer.Write(8000 * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(1000);
        foreach (var sample in samples) writer.Write((short)(sample * 32768));
        return file.ToArray();
    }
}
