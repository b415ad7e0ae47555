using System.Runtime.CompilerServices;

namespace Pawnhollow.Scenes;

/// <summary>
/// A scene that is being loaded. Set its options in the frame in which it was requested. Awaiting it waits until the scene is loaded, while
/// the screen is still covered.
/// </summary>
public sealed class SceneAsyncOperation : IProgress<float>
{
    internal SceneAsyncOperation(string name) => Name = name;

    public string Name { get; }

    /// <summary>Whether to unload all other scenes except the active one before loading this one.</summary>
    public bool AutoUnload { get; set; }

    /// <summary>If false, the scene is built only after this is set to true. Its resources are loaded before.</summary>
    public bool AllowSceneActivation { get; set; } = true;

    /// <summary>Work to run when the screen is covered, before anything is unloaded or loaded.</summary>
    public Func<Task>? WhenCovered { get; set; }

    /// <summary>
    /// Returns the scene to load, for callers that can decide only after the screen is covered and <see cref="ISceneRedirect"/> has run.
    /// </summary>
    public Func<string>? ChooseScene { get; set; }

    /// <summary>Loading progress, 0 to 1.</summary>
    public float Progress { get; private set; }

    public bool IsDone => Scene is not null;

    public Scene? Scene { get; private set; }

    /// <summary>The exception that ended the load; null if it has not failed.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>Raised when the screen is covered and <see cref="AutoUnload"/> is done, before the scene is loaded.</summary>
    public event Action<SceneAsyncOperation>? IntroComplete;

    /// <summary>Raised twice: when the scene is loaded, and when it is decided whether it becomes the active one.</summary>
    public event Action<SceneAsyncOperation>? LoadingComplete;

    /// <summary>Raised when the screen is uncovered.</summary>
    public event Action<SceneAsyncOperation>? OutroComplete;

    /// <summary>Sets <see cref="AutoUnload"/>; for call chains.</summary>
    public SceneAsyncOperation UnloadNonActiveBeforeLoad(bool autoUnload = true)
    {
        AutoUnload = autoUnload;
        return this;
    }

    public TaskAwaiter<Scene> GetAwaiter() => Loaded().GetAwaiter();

    /// <summary>Waits until the scene is loaded. Throws an <see cref="InvalidOperationException"/> if the load failed.</summary>
    public async Task<Scene> Loaded()
    {
        if (!HasEnded) await Until(() => HasEnded);
        return Scene ?? throw new InvalidOperationException($"Loading the scene {Name} failed: {Failure!.Message}", Failure);
    }

    void IProgress<float>.Report(float value) => Progress = value;

    internal bool HasEnded => IsDone || Failure is not null;

    internal void EndIntro() => IntroComplete.Raise(this);

    internal void SetLoaded(Scene scene)
    {
        Scene = scene;
        LoadingComplete.Raise(this);
    }

    internal void RaiseLoadingComplete() => LoadingComplete.Raise(this);

    internal void EndOutro() => OutroComplete.Raise(this);

    internal void Fail(Exception exception) => Failure = exception;
}
