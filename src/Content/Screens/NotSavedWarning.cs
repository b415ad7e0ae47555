using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>Watches whether what is played is remembered, and says so once if it is not, for as long as that is true.</summary>
public sealed class NotSavedWarning : Component
{
    /// <summary>Some other program may hold a file for a moment, which is nothing that anybody needs to know.</summary>
    private const double Timeout = 3;

    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;

    private double forgets;
    private NotSavedSheet? sign;

    protected override void Update()
    {
        if (sign is not null)
        {
            if (Game.Data.IsPersistent) sign.Close();
            return;
        }
        // The child is not told on the way from one scene to the next, in the middle of a film, or while it still says who it is.
        if (Game.Scenes.Active is null or { Name: nameof(OpeningFilm) } || Game.Scenes.Find(nameof(ProfileContext)) is null
            || scenes.LoadingQueue.Count > 0 || Game.Display.Cover is not null) return;
        forgets = Game.Data.IsPersistent ? 0 : forgets + Game.Clock.RealDelta;
        if (forgets < Timeout || screens.Open.Count > 0) return;
        _ = screens.Show(sign = new NotSavedSheet());
    }
}
