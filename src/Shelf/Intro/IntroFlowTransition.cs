namespace Pawnhollow.Shelf;

/// <summary>Ends an intro: loads the next scene behind it, fades the intro out and unloads its scene.</summary>
public sealed class IntroFlowTransition : Component
{
    [Self] private readonly SceneLoader loader = null!;

    /// <summary>Duration of the fade, in seconds.</summary>
    public double TransitionTime { get; init; } = 1;

    /// <summary>Particles of the intro. They are stopped, and the intro is unloaded when they have finished.</summary>
    public Particles? Particles { get; init; }

    /// <summary>The element that contains the whole intro and is faded out.</summary>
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
