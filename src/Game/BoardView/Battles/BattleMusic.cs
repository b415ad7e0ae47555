namespace Pawnhollow;

/// <summary>Plays the music of a battle and fades out that of the world meanwhile.</summary>
public sealed class BattleMusic : Component
{
    private const double FadeTime = 0.5;

    [Inject] private readonly AudioSystem audio = null!;
    [Self] private AudioPlayer player = null!;

    private AudioPlayer? world;
    private float worldVolume;

    public void Begin(AudioEvent? music)
    {
        StopRoutines();
        // If the last battle has only just ended, the world's music is still fading in: keep the volume saved before.
        if (world.IfAlive() is null)
        {
            world = audio.Music;
            worldVolume = world?.Volume ?? 0;
        }
        if (world is not null) _ = Run(() => world.Fade(0, FadeTime));
        if (music is null) return;
        player.Loop(music);
        _ = Run(() => player.Fade(1, FadeTime));
    }

    public void End()
    {
        StopRoutines();
        _ = Run(RestoreWorldMusic);
    }

    private async Task RestoreWorldMusic()
    {
        if (world.IfAlive() is { } music) await All(player.Fade(0, 1), music.Fade(worldVolume, FadeTime));
        else await player.Fade(0, 1);
        player.Stop();
        world = null;
    }
}
