namespace Pawnhollow.Content;

/// <summary>Shows the land and the cells of the chosen arena, and plays the sounds of the landscape during a match.</summary>
internal sealed class ArenaScenery : Component
{
    private const float AmbienceVolume = 0.5f;
    private const double FadeInTime = 4;
    private const double FadeOutTime = 0.75;

    private readonly AudioPlayer ambience = new() { Volume = 0 };

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly ArenaBoard board = null!;

    private GameObject? land;
    private Routine? fade;

    /// <summary>Replaces the land and the cells by those of this arena.</summary>
    public void Show(BattleArena arena)
    {
        land?.DestroyNow();
        var landscape = Landscapes.Of(arena);
        GameObject.Add(land = new GameObject("Land", new ArenaBackground(landscape.Name, landscape.Horizon)));
        board.Paint(arena.Tile);
    }

    protected override void OnCreated()
    {
        GameObject.Add(new GameObject("Ambience", ambience));
        controller.MatchStarted += _ =>
        {
            ambience.Volume = 0;
            ambience.Stop();
            if (settings.Arena.AmbientSound is { } sound) ambience.Loop(sound);
            Fade(AmbienceVolume, FadeInTime, Ease.QuadIn);
            return Task.CompletedTask;
        };
        controller.MatchEnded += _ =>
        {
            Fade(0, FadeOutTime, Ease.QuadOut);
            return Task.CompletedTask;
        };
        controller.MatchCanceled += _ => Fade(0, FadeOutTime, Ease.QuadOut);
    }

    private void Fade(float volume, double seconds, Ease ease)
    {
        fade?.Stop();
        fade = Run(() => ambience.Fade(volume, seconds, ease));
    }
}
