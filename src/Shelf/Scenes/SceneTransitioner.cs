namespace Pawnhollow.Shelf;

/// <summary>
/// Creates a cover for each intro and destroys it after the outro. The cover is in the persistent scene, so that loading and unloading
/// scenes does not affect it.
/// </summary>
/// <param name="game">The game whose screen is covered.</param>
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

    /// <summary>Removes the cover at once, without its outro.</summary>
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
