using System.Runtime.CompilerServices;

namespace Pawnhollow.Scenes;

/// <summary>
/// A scene on its way. The caller can say how it comes until the end of that frame, and wait for it: the wait ends
/// when the scene is there, while the screen is still covered.
/// </summary>
public sealed class SceneAsyncOperation : IProgress<float>
{
    internal SceneAsyncOperation(string name) => Name = name;

    public string Name { get; }

    /// <summary>Whether all scenes but the active one are taken away before this one is loaded.</summary>
    public bool AutoUnload { get; set; }

    /// <summary>Off, the scene waits behind the cover until this is switched on.</summary>
    public bool AllowSceneActivation { get; set; } = true;

    /// <summary>Work to be done when the screen is covered, before anything else happens. The scene waits for it.</summary>
    public Func<Task>? WhenCovered { get; set; }

    /// <summary>Says which scene comes, for callers that know it only when the screen is covered and the gate has been passed.</summary>
    public Func<string>? Decide { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Whether the scene is there.</summary>
    public bool IsDone => Scene is not null;

    public Scene? Scene { get; private set; }

    /// <summary>Why the scene did not come.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>The screen is covered and the other scenes have been taken away.</summary>
    public event Action<SceneAsyncOperation>? IntroComplete;

    /// <summary>Comes twice: when the scene is there, and when it is settled whether it is the active one.</summary>
    public event Action<SceneAsyncOperation>? LoadingComplete;

    /// <summary>The child sees the scene.</summary>
    public event Action<SceneAsyncOperation>? OutroComplete;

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

    internal void EndIntro() => IntroComplete.Raise(this);

    internal void Arrive(Scene scene)
    {
        Scene = scene;
        LoadingComplete.Raise(this);
    }

    internal void Settle() => LoadingComplete.Raise(this);

    internal void EndOutro() => OutroComplete.Raise(this);

    internal void Fail(Exception exception) => Failure = exception;
}
