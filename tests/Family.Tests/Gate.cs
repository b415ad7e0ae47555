namespace Pawnhollow.Tests;

/// <summary>Throws an exception at the first scene change. Later ones succeed.</summary>
internal sealed class Gate : Scenes.ISceneRedirect
{
    public bool IsOpen { get; private set; }

    public Task<string> Redirect(string scene)
    {
        if (IsOpen) return Task.FromResult(scene);
        IsOpen = true;
        throw new InvalidDataException("Something about this scene is broken.");
    }
}
