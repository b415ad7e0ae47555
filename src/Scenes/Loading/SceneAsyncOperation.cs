using System.Runtime.CompilerServices;

namespace Pawnhollow.Scenes;

/// <summary>
/// A scene on its way. Whoever asked for it can say how it comes until the end of that frame, and wait for it: the wait ends
/// when the scene is there, while the screen is still covered.
/// </summary>
public sealed class SceneAsyncOperation : IProgress<float>
{
    private readonly Handlers<SceneAsyncOperation> introComplete = new();
    private readonly Handlers<SceneAsyncOperation> loadingComplete = new();
    private readonly Handlers<SceneAsyncOperation> outroComplete = new();

    internal SceneAsyncOperation(string name) => Name = name;

    public string Name { get; }

    /// <summary>Takes the scenes in which the child isn't away before this one is loaded.</summary>
    public bool AutoUnload { get; set; }

    /// <summary>Off, the scene waits behind the cover until this is switched on.</summary>
    public bool AllowSceneActivation { get; set; } = true;

    /// <summary>Work to be done when the screen is covered, before anything else happens. The scene waits for it.</summary>
    public Func<Task>? WhenCovered { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Whether the scene is there.</summary>
    public bool IsDone => Scene is not null;

    public Scene? Scene { get; private set; }

    /// <summary>Why the scene did not come.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>The screen is covered and the other scenes have been taken away.</summary>
    public event Action<SceneAsyncOperation> IntroComplete { add => introComplete.Add(value); remove => introComplete.Remove(value); }

    /// <summary>Comes twice: when the scene is there, and when it is settled whether it is the active one.</summary>
    public event Action<SceneAsyncOperation> LoadingComplete { add => loadingComplete.Add(value); remove => loadingComplete.Remove(value); }

    /// <summary>The child sees the scene.</summary>
    public event Action<SceneAsyncOperation> OutroComplete { add => outroComplete.Add(value); remove => outroComplete.Remove(value); }

    /// <summary>Same as <see cref="AutoUnload"/>, at the end of the line that asks for the scene.</summary>
    public SceneAsyncOperation UnloadNonActiveBeforeLoad(bool autoUnload = true)
    {
        AutoUnload = autoUnload;
        return this;
    }

    public TaskAwaiter<Scene> GetAwaiter() => Loaded().GetAwaiter();

    /// <summary>Waits for the scene. When it could not come, the reason is passed on.</summary>
    public async Task<Scene> Loaded()
    {
        if (!HasEnded) await Until(() => HasEnded);
        return Scene ?? throw new InvalidOperationException($"The scene {Name} did not come: {Failure!.Message}", Failure);
    }

    void IProgress<float>.Report(float value) => Progress = value;

    internal bool HasEnded => IsDone || Failure is not null;

    internal void EndIntro() => introComplete.Raise(this);

    internal void Arrive(Scene scene)
    {
        Scene = scene;
        loadingComplete.Raise(this);
    }

    internal void Settle() => loadingComplete.Raise(this);

    internal void EndOutro() => outroComplete.Raise(this);

    internal void Fail(Exception exception) => Failure = exception;
}
