namespace Pawnhollow.Shelf;

/// <summary>Loads a scene by name and waits until it is loaded.</summary>
public sealed class LoadSceneCommand(string scene, SceneLoadOptions? parameters = null) : ICommand
{
    [Inject] private readonly SceneList scenes = null!;

    /// <summary>Cancelling only stops waiting; the scene is still loaded.</summary>
    public async Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        token.ThrowIfCancellationRequested();
        var load = scenes.Load(scene, (parameters ?? new SceneLoadOptions()) with { Progress = progress ?? parameters?.Progress });
        await Until(() => !load.IsRunning, token);
        await load;
    }
}
