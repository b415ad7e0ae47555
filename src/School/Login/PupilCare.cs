using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Gives pupils what they lack, and tells the school in the background what is new about them, also when the scene is gone.</summary>
public sealed class PupilCare(ISyncProfileManager sync, LocaleManager locales, Game game, Routines routines)
{
    /// <summary>A pupil without a face or a language gets them now. Tells whether that was needed.</summary>
    public bool Complete(IProfile pupil) => pupil.Complete(game.Random, locales.DefaultLocaleUI.CultureName);

    /// <summary>What does not arrive is kept and sent later.</summary>
    public void Send(IProfile pupil, bool isChanged = true) => _ = routines.Run(async () =>
    {
        try
        {
            if (isChanged) await sync.SynchronizedUpdate(pupil);
            else await sync.Synchronize(pupil);
        }
        catch (Exception exception) when (exception is SynchronizationException or OperationCanceledException)
        {
            // The synchroniser remembers it as its fault, and tries again.
        }
    });
}
