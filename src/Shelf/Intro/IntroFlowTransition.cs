namespace Pawnhollow.Shelf;

/// <summary>Ends an intro: brings the scene of its loader behind it, fades it out, and takes its own scene away.</summary>
public sealed class IntroFlowTransition : Component
{
    [Self] private readonly SceneLoader loader = null!;

    /// <summary>In seconds.</summary>
    public double TransitionTime { get; init; } = 1;

    /// <summary>What drifts through the intro. It ends by itself, and the intro waits for that.</summary>
    public Particles? Particles { get; init; }

    /// <summary>Holds all that one sees of the intro.</summary>
    public required Element CanvasGroup { get; init; }

    public void Launch() => _ = Run(async () =>
    {
        var loaded = false;
        Game.Scenes.SceneLoaded += Arrive;
        try
        {
            loader.LoadSceneAtOnce(additive: true);
            await Until(() => loaded);
        }
        finally
        {
            Game.Scenes.SceneLoaded -= Arrive;
        }
        Particles?.Stop();
        await CanvasGroup.Fade(0, TransitionTime, from: 1);
        if (Particles is not null) await Until(() => !Particles.IsPlaying);
        Game.Scenes.Unload(GameObject.Scene);

        void Arrive(Scene scene) => loaded |= scene.Name == loader.Scene.SceneName;
    });
}
