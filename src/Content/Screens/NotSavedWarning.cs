using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>
/// Shows a <see cref="NotSavedSheet"/> if progress can't be saved, and closes it as soon as saving works again. Each interruption of saving
/// causes one warning.
/// </summary>
public sealed class NotSavedWarning : Component
{
    /// <summary>Seconds without saving before the warning. Another program may lock a file for a moment, which needs no warning.</summary>
    private const double Timeout = 3;

    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly SceneSystem scenes = null!;

    private double unsavedTime;
    private NotSavedSheet? sheet;

    protected override void Update()
    {
        // Shows the warning again if a scene change has removed it. After the settings, it opens just before the next scene loads.
        if (sheet is { IsAlive: false, IsClosing: false }) sheet = null;
        if (sheet is not null)
        {
            if (!Game.Data.IsPersistent) return;
            sheet.Close();
            sheet = null;
        }
        // Don't warn during a scene change or during the opening film.
        if (Game.Scenes.Active is null or { Name: nameof(OpeningFilm) } || scenes.LoadingQueue.Count > 0 || Game.Display.Cover is not null) return;
        unsavedTime = Game.Data.IsPersistent ? 0 : unsavedTime + Game.Clock.RealDelta;
        if (unsavedTime < Timeout || screens.Open.Count > 0) return;
        _ = screens.Show(sheet = new NotSavedSheet());
    }
}
