namespace Pawnhollow.Shelf;

/// <summary>Loads a scene by its name, and ends when it is there.</summary>
public sealed class LoadSceneCommand(string scene, SceneLoadOptions? parameters = null) : ICommand
{
    [Inject] private readonly SceneList scenes = null!;

    /// <summary>A caller that cancels stops waiting; the scene still comes.</summary>
    public async Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        token.ThrowIfCancellationRequested();
        var load = scenes.Load(scene, (parameters ?? new SceneLoadOptions()) with { Progress = progress ?? parameters?.Progress });
        await Until(() => !load.IsRunning, token);
        await load;
    }
}
