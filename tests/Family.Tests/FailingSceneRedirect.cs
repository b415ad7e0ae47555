namespace Pawnhollow.Tests;

/// <summary>Throws an exception at the first scene change. Later ones succeed.</summary>
internal sealed class FailingSceneRedirect : Scenes.ISceneRedirect
{
    public bool HasFailed { get; private set; }

    public Task<string> Redirect(string scene)
    {
        if (HasFailed) return Task.FromResult(scene);
        HasFailed = true;
        throw new InvalidDataException("Something about this scene is broken.");
    }
}
