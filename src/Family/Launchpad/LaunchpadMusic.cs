namespace Pawnhollow.Family;

/// <summary>Background music of the launchpad's scenes. It continues from one of them to the next; a season can replace it.</summary>
internal sealed class LaunchpadMusic : Component
{
    private const string DefaultMusic = "music/title";
    private const float Loudness = 0.5f;
    private const double FadeTime = 0.6;

    private static readonly string[] Scenes = [nameof(IslandsOverview), nameof(Launchpad), nameof(AppsHub)];

    private string? heard;

    [Self] private readonly AudioPlayer player = null!;
    [Inject] private readonly LaunchpadLook look = null!;

    /// <summary>Adds the music to the persistent scene, so that it continues when another scene is loaded.</summary>
    public static void AddTo(Game game) =>
        game.Scenes.PersistentScene.Add(new GameObject("Music of the islands", new AudioPlayer(), new LaunchpadMusic()) { IgnoresPause = true });

    protected override void Update()
    {
        var wanted = Scenes.Contains(Game.Scenes.Active?.Name) ? look.Music ?? DefaultMusic : null;
        if (wanted == heard) return;
        heard = wanted;
        StopRoutines();
        _ = Run(() => ChangeTo(wanted));
    }

    private async Task ChangeTo(string? music)
    {
        if (player.Volume > 0) await player.Fade(0, FadeTime);
        player.Stop();
        if (music is null) return;
        await Until(Game.Sounds.Load([music]));
        player.Loop(new AudioEvent(music));
        await player.Fade(Loudness, FadeTime);
    }
}
