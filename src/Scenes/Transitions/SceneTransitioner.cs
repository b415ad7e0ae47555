namespace Pawnhollow.Scenes;

/// <summary>Puts up a fresh cover for each intro, out of reach of all scenes that come and go, and takes it away after the outro.</summary>
/// <param name="game">Where the cover is put up.</param>
/// <param name="template">The name of the <see cref="TransitionerTemplate"/>.</param>
public sealed class SceneTransitioner(Game game, string template) : ITransitioner
{
    private MonoTransitioner? cover;

    public async Task Intro(CancellationToken token = default)
    {
        Dispose();
        cover = game.Content.Get<TransitionerTemplate>(template)();
        game.Scenes.PersistentScene.Add(cover.GameObject);
        await cover.Intro(token);
        cover.IfAlive()?.Hide();
    }

    public async Task Outro(CancellationToken token = default)
    {
        if (cover.IfAlive() is not { } leaving) return;
        await leaving.Reveal();
        await leaving.Outro(token);
        if (cover == leaving) Dispose();
    }

    /// <summary>Takes the cover away at once.</summary>
    public void Dispose()
    {
        if (cover.IfAlive() is { } old)
        {
            old.Dispose();
            old.GameObject.Destroy();
        }
        cover = null;
    }
}
