using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

public sealed class SoundTests : IDisposable
{
    private readonly TestGame game = new(game => game.Services.Bind<AudioSystem>());
    private readonly AudioSystem audio;

    public SoundTests() => audio = game.Game.Services.Get<AudioSystem>();

    public void Dispose()
    {
        game.ExpectNoFailures();
        game.Dispose();
    }

    /// <summary>Ducking does not change the volume property of the music, so that other code can fade it meanwhile.</summary>
    [Fact]
    public void Music_is_quieter_while_ducking_sound_plays()
    {
        var music = Music(0.8f);
        var horn = new AudioEvent("horn") { AttenuateContext = true, AttenuateContextFactor = 0.25f, AttenuateContextDuration = 0.1 };
        game.RunOnMainThread(() => audio.PlayAtCamera(horn with { Enabled = false }));
        game.Wait(0.2);
        Assert.Equal(0.8f, Loudness("music/beach"));
        game.RunOnMainThread(() => audio.PlayAtCamera(horn));
        game.Wait(0.15);
        Assert.Equal((0.2f, 0.8f), (Loudness("music/beach"), music.Volume));
        game.Until(() => game.PlayedSounds.First(one => one.Sound.Name == "horn").HasEnded);
        game.Wait(0.15);
        Assert.Equal(0.8f, Loudness("music/beach"));
    }

    [Fact]
    public void Faded_out_music_stays_silent_until_next_music_starts()
    {
        Music(1);
        game.RunOnMainThread(() => audio.AttenuateContext(0, 0.5));
        game.Wait(3);
        Assert.Equal(0, Loudness("music/beach"));
        game.Add(new GameObject("Music", new AudioPlayer { Sounds = ["music/snow"] }));
        game.Step(2);
        Assert.Equal(1, Loudness("music/snow"));
        game.Wait(0.6);
        Assert.Equal(1, Loudness("music/beach"));
    }

    [Fact]
    public void AudioPlayer_plays_sounds_in_turn_with_pauses()
    {
        string[] sounds = ["clink-1", "clink-2", "clink-3"];
        var player = game.Add(new AudioPlayer { Sounds = sounds, BreathSilence = 1, BreathSilenceVariance = 0.5f });
        var heard = 0;
        for (var i = 0; i < 1200; i++)
        {
            game.Step();
            if (game.PlayedSounds.Count == heard) continue;
            heard = game.PlayedSounds.Count;
            Assert.True(game.PlayedSounds.SkipLast(1).All(one => one.HasEnded));
        }
        Assert.InRange(heard, 8, 30);
        Assert.Equal(sounds, game.PlayedSoundNames.Distinct().Order());
        player.Loops = false;
        game.Wait(5);
        heard = game.PlayedSounds.Count;
        game.Wait(5);
        Assert.Equal(heard, game.PlayedSounds.Count);
    }

    [Fact]
    public void AudioPlayer_Play_starts_after_silence()
    {
        var player = game.Add(new AudioPlayer { Sounds = ["clink-1"], PlaysFromStart = false, BreathSilence = 1 });
        game.Wait(2);
        game.RunOnMainThread(player.Play);
        game.Wait(0.9);
        Assert.Empty(game.PlayedSounds);
        game.Wait(0.2);
        Assert.Single(game.PlayedSounds);
    }

    /// <summary>A single sound loops without a gap. When looping is switched off, it ends with the current round.</summary>
    [Fact]
    public void Looping_sound_ends_with_current_round_if_loop_is_off()
    {
        var music = Music(1);
        var sound = game.PlayedSounds.Single();
        game.Wait(sound.Sound.Length * 1.5);
        music.Loops = false;
        game.Wait(sound.Sound.Length * 0.3);
        Assert.False(sound.HasEnded);
        game.Wait(sound.Sound.Length * 0.2);
        Assert.True(Assert.Single(game.PlayedSounds).HasEnded);
    }

    private AudioPlayer Music(float volume)
    {
        var music = new AudioPlayer { Sounds = ["music/beach"], Volume = volume };
        game.Add(new GameObject("Music", music));
        game.Step();
        return music;
    }

    private float Loudness(string name) => game.PlayedSounds.Last(one => one.Sound.Name.EndsWith(name, StringComparison.Ordinal)).Volume;
}
